namespace Movra.Game;

/// <summary>Of the tasks that are kept by type.</summary>
public enum TASK_CATEGORY
{
    ACHIEVEMENT = 1,
    DAILY_TASK = 2,
}
