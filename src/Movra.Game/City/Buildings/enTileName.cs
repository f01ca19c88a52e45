namespace Movra.Game;

/// <summary>The codes of the city scene's ground.</summary>
public static class enTileName
{
    public const string Tile4 = "T4";
    public const string Tile5 = "T5";
    public const string Tile6 = "T6";
}
