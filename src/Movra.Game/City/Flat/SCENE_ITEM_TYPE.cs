namespace Movra.Game;

/// <summary>The kinds of building slots in the city.</summary>
public enum SCENE_ITEM_TYPE
{
    CASTLE = 1,
    WALL,
    TRANSFER,
    BARRACK,
    RESOURCES,
    FUNCTION,
    HOUSE,
    PUB,
    WAREHOUSE,
    WATCHTOWER,
    OTHERS,
    TREASURE,
    ALCHEMY,
    HERORESET,
    CHURCH,
}
