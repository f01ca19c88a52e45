namespace Movra.Game;

/// <summary>The categories of the older tasks, which are kept by type.</summary>
public enum TASK_CATEGORY
{
    ACHIEVEMENT = 1,
    DAILY_TASK = 2,
}
