namespace Movra.Game;

/// <summary>One of the four sides of a plot.</summary>
public sealed class BlockWallCTOController : EdgeWall
{
    protected override float Reach => 1.5f;

    protected override bool CanVanish(string name) => name.Contains("dikuai", StringComparison.Ordinal);
}
