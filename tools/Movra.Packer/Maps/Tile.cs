namespace Movra.Packer.Maps;

/// <summary>
/// The ids of the tiles in content/maps/tiles.json. Shores have a tile for each combination of corners on land. Its id
/// is <see cref="Sea"/> plus 8 for the top corner, 4 for the right, 2 for the bottom and 1 for the left one. Bridges
/// add their corners on land to <see cref="BridgeGround"/>, and heath adds its corners with meadow to
/// <see cref="Heath"/>.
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
