namespace Movra.Game;

/// <summary>What a task counts.</summary>
public enum TASK_SUB_TYPE
{
    NONE = 0,
    HAVREST,
}
