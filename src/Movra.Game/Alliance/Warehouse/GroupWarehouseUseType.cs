namespace Movra.Game;

/// <summary>The purposes for which an alliance's resources have been spent.</summary>
public enum GroupWarehouseUseType
{
    GROUP_RES_USE_TP_NULL,
    GROUP_RES_USE_TP_STUDY,
    GROUP_RES_USE_TP_BUILD,
    USE_ITEM_FIX_BUILD,
}
