namespace Movra.Game;

/// <summary>What an alliance's resources went into.</summary>
public enum GroupWarehouseUseType
{
    GROUP_RES_USE_TP_NULL,
    GROUP_RES_USE_TP_STUDY,
    GROUP_RES_USE_TP_BUILD,
    USE_ITEM_FIX_BUILD,
}
