namespace Movra.Game;

/// <summary>The series to which a task belongs.</summary>
public enum TASK_TYPE
{
    MAIN_TASK = 1,
    GROW_TYPE = 3,
}
