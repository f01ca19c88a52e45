namespace Movra.Game;

/// <summary>An invisible wall at one of the four sides of a plot.</summary>
public sealed class BlockWallCTOController : EdgeWall
{
    protected override float RayLength => 1.5f;

    protected override bool CanVanish(string name) => name.Contains("dikuai", StringComparison.Ordinal);
}
