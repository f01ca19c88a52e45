namespace Movra.Game;

/// <summary>Who stands where on the battle grid, and which way is forward.</summary>
public partial class GridManager : GridManagerBase
{
    public static GridManager instance { get; private set; } = null!;

    public Vector3 GetForwardDirection() => m_zdir;

    public Vector3 GetRightDirection() => m_xdir;

    public Vector3 GetUpDirection() => m_ydir;

    /// <summary>Where the spawn point stands that the grid is bound to.</summary>
    public Vector3 GetRefPos() => m_refObject is { } sp ? sp.GetPosition() : Vector3.Zero;

    /// <summary>1 when a unit faces forward, else -1.</summary>
    public int GetDirZFactor(SceneObject unit) => Vector3.Dot(m_zdir, unit.Transform.Forward) > 0 ? 1 : -1;

    /// <summary>The cell some rows before a unit, or the last one of the field on the way there; -1 when there is none.</summary>
    public int GetFrontGrid(SceneObject unit, int d) => GetGridAhead(unit, d, GetDirZFactor(unit));

    /// <summary>The cell some rows behind a unit, or the last one of the field on the way there; -1 when there is none.</summary>
    public int GetRearGrid(SceneObject unit, int d) => GetGridAhead(unit, d, -GetDirZFactor(unit));

    protected override void OnCreated() => instance = this;

    private int GetGridAhead(SceneObject unit, int d, int direction)
    {
        GetGridXZ(unit, out var x, out var z);
        if (d < 0)
            return ComposeGridID(x, z);
        for (; d > 0; d--)
            if (IsGridNavigable(x, z + direction * d))
                return ComposeGridID(x, z + direction * d);
        return -1;
    }
}
