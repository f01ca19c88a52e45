namespace Movra.Game;

/// <summary>Item types that some features treat specially: values of the column "type" of the table "item".</summary>
public enum ZUBITEM_TYPE
{
    INVALID = 0,
    SOULSTONE = 2,
    EQUIPMENT_MILITARY = 3,
    EQUIPMENT_MILITARY_PIECE = 4,
    EQUIPMENT_LORD = 5,
    EXP_L = 51,
    JUSTICE_CRYSTAL = 300,
    BRAVE_CRYSTAL = 301,
    VENERY_CRYSTAL = 302,
    HEP_GJ_TIME = 306,
    M_GJ_TIME = 307,
    H_D_GJ_TIME = 308,
}
