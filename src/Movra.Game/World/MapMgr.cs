namespace Movra.Game;

/// <summary>The world map's grid.</summary>
public static class MapMgr
{
    private const int TileWidth = 254;
    private const int TileHeight = 128;

    /// <summary>Where a cell lies on the map's plane, which reaches downwards.</summary>
    public static Vector2 MapItemWorldCoordToLocalPos(int x, int y) => new(x * TileWidth / 2, -y * TileHeight / 2);
}
