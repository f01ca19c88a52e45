namespace Movra.Game;

/// <summary>What a task counts.</summary>
public enum TASK_SUB_TYPE
{
    NONE = 0,
    BUILDING = 3,
    HAVREST = 4,
    BUILDING_UPGRADE = 5,
    TRAINING_SOLIDER = 6,
    LORD_LV = 12,
    CURE_SOLDIER = 16,
    UNION_MEMBER = 25,
    Change_Name = 37,
    Train_Trap = 44,
    RESG_R = 112,
    ESSENCE = 114,
}
