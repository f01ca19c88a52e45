namespace Movra.Game;

/// <summary>Whether a task is a main task or a growth task.</summary>
public enum TASK_TYPE
{
    MAIN_TASK = 1,
    GROW_TYPE = 3,
}
