namespace Movra.Game;

/// <summary>Which text the rules window shows.</summary>
public enum RULE_TYPE
{
    COMMON,
    UNION_HELP,
    ALCHEMY,
    WONDER_PROVINC,
    SHIP_SHOP,
    SEVENDAY_RULE,
    USE_STAMINA,
    UNION_GIF_RULE,
    LEGION_RULE,
    Level,
    FRIEND,
}
