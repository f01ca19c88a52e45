namespace Movra.Game;

/// <summary>The line that a task belongs to.</summary>
public enum TASK_TYPE
{
    MAIN_TASK = 1,
    GROW_TYPE = 3,
}
