namespace Movra.Game;

/// <summary>A wall where a floating island will dock.</summary>
public sealed class BlockWallController : EdgeWall
{
    /// <summary>It looks for land twice a second.</summary>
    public bool OPEN_UPDATE_CHECK { get; set; }

    protected override float Reach => 2;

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
