namespace Movra.Game;

/// <summary>Codes of the ground tiles in the city's scene.</summary>
public static class enTileName
{
    public const string Tile4 = "T4";
    public const string Tile5 = "T5";
    public const string Tile6 = "T6";
}
