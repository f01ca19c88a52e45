namespace Movra.Game;

/// <summary>The categories of tasks in the older task system.</summary>
public enum TASK_CATEGORY
{
    ACHIEVEMENT = 1,
    DAILY_TASK = 2,
}
