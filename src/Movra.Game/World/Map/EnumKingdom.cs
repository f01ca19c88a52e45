/*
 * Groups the map's numeric codes and layer names as plain constants. The groups reuse the same
 * numbers, so a value has meaning only within its own group: 1 is TITLE_DISABLED, TYPE_CASTLE,
 * RES_RICE and MARCH_STATE_TO alike.
 */
namespace Movra.Game;

/// <summary>Constants of the world map.</summary>
public static class EnumKingdom
{
    // Kinds of ground: the property "type" of a terrain tile.
    public const int TITLE_normal = 0, TITLE_DISABLED = 1, TITLE_WONDER_PROVINCE = 2, TITLE_WONDER_LAND = 3;
    public const int TITLE_BOUNDARY = 4, TITLE_BRIDGE = 5, TITLE_WATER = 6, TITLE_MOUNTAIN = 7;

    public const int WONDER_START_ID = 9000;

    public const string tile_castle = "castle", tile_res = "Resources", tile_mask = "mask";
    public const string LAYER_BG = "layer_bg", LAYER_EFFECT = "layer_effects", LAYER_RES = "layer_res";

    /// <summary>
    /// These numbers run parallel to MAP_TP from 0 to 6, for example TYPE_CASTLE and CITY at 1, or
    /// TYPE_WONDER and WONDER at 6.
    /// </summary>
    public const int TYPE_SPACE = 0, TYPE_CASTLE = 1, TYPE_CAMPSITE = 2, TYPE_RES = 3, TYPE_MONSTER = 4, TYPE_NEST = 5,
        TYPE_WONDER = 6;
    public const int RES_RICE = 1, RES_WOOD = 2, RES_STONE = 3, RES_IRON = 4, RES_GOLD = 5, RES_DIAMOND = 6;

    public const int MARCH_TYPE_WONDER = 98;
    public const int RALLY_ATK = 1, RALLY_DEF = 2;
    public const int MARCH_STATE_TO = 1, MARCH_STATE_BACK = 2, MARCH_STATE_END = 3, MARCH_STATE_HOLD = 4;
    public const int WONDER_BIG = 1, WONDER_SMALL = 2;
    public const int BOUNDARY_WIDTH = 3, BOUNDARY_HEIGHT = 6;
}
