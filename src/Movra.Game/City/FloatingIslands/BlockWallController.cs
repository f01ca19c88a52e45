namespace Movra.Game;

/// <summary>An invisible wall at a spot where a floating island will dock. It opens when the island is there.</summary>
public sealed class BlockWallController : EdgeWall
{
    /// <summary>Whether the wall checks twice a second if the island has docked.</summary>
    public bool OPEN_UPDATE_CHECK { get; set; }

    protected override float RayLength => 2;

    protected override bool CountsOnlyWhileShown(string groundName) =>
        groundName.Contains("Tile", StringComparison.Ordinal) || groundName.Contains("qiao", StringComparison.Ordinal);

    protected override void OnStart()
    {
        m_waitInterval = 0.5f;
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        if (OPEN_UPDATE_CHECK)
            CheckHasWall();
    }
}
