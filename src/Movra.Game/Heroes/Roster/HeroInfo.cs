namespace Movra.Game;

/// <summary>A hero and its position in a team.</summary>
public sealed class HeroInfo
{
    public JsonTree hero { get; set; } = JsonTree.Empty;

    public int heroPos { get; set; }
}
