namespace Movra.Game;

/// <summary>An invisible wall at the position where a floating island will dock.</summary>
public sealed class BlockWallController : EdgeWall
{
    /// <summary>Whether the wall checks twice a second if there is land beyond it.</summary>
    public bool OPEN_UPDATE_CHECK { get; set; }

    protected override float RayLength => 2;

    protected override bool CanVanish(string name) =>
        name.Contains("Tile", StringComparison.Ordinal) || name.Contains("qiao", StringComparison.Ordinal);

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
