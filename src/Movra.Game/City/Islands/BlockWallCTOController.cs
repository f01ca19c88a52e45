namespace Movra.Game;

/// <summary>An invisible wall at one of the four sides of a plot.</summary>
public sealed class BlockWallCTOController : EdgeWall
{
    protected override float RayLength => 1.5f;

    protected override bool CountsOnlyWhileShown(string groundName) =>
        groundName.Contains("dikuai", StringComparison.Ordinal);
}
