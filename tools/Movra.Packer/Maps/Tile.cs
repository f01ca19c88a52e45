namespace Movra.Packer.Maps;

/// <summary>
/// The ids of the tiles in content/maps/tiles.json. Shores and bridges have a tile for each combination of dry corners,
/// whose values are added to the first id: 8 top, 4 right, 2 bottom, 1 left. Heath adds its corners with meadow in the
/// same way.
/// </summary>
internal static class Tile
{
    public const int Sea = 17, Edge = 33, Meadow = 38, MountainGround = 42, WonderGround = 43,
        BridgeGround = 50, Heath = 70;
    public const int Ripples = 148, Ship = 149, Islet = 150, Ruins = 151, Menhirs = 152, HeathGrove = 153,
        BridgeDown = 170, BridgeUp = 171;
    public const int Grass = 179, Firs = 182, Woods = 183, Grove = 184, Mountains = 186, Stones = 188;
    public const int AllCorners = 15;
}
