namespace Movra.Game;

/// <summary>The army actions that the server reports, because they advance the player's tasks.</summary>
public enum TASK_NOTICE_TYPE
{
    NULL,
    TASK_NOTICE_TYPE_COLLECT,
    TASK_NOTICE_TYPE_NPC,
    TASK_NOTICE_TYPE_BOSS,
    TASK_NOTICE_TYPE_COLLECT_ITEM,
    TASK_NOTICE_TYPE_PLUNDER,
    TASK_NOTICE_TYPE_KILL,
    TASK_NOTICE_TYPE_ATTACK,
    TASK_NOTICE_TYPE_DEFEND,
}
