namespace Movra.Game;

/// <summary>
/// The geometry of the battle grid. Cells are numbered by column (x) and row (z) along the axes of the spawn point to
/// which the grid is bound. A cell's id combines both numbers; -1 means no cell.
/// </summary>
public class GridManagerBase : XSmartBehaviour
{
    public const float GRID_SIZE_X = 2.6f;
    public const float GRID_SIZE_Z = 1.6f;

    // The size of the battlefield: one less than its number of columns and rows. Taken from the spawn point's
    // GridSetting, if it has one.
    public int fieldWidth = 5;
    public int fieldLength = 90;

    protected Vector3 m_xdir;
    protected Vector3 m_ydir;
    protected Vector3 m_zdir;
    protected SceneObject? m_spawnPoint;
    private int m_spawnColumn;
    private int m_spawnRow;
    private int m_minX;
    private int m_minZ;
    private int m_maxX;
    private int m_maxZ;

    /// <summary>Returns the column of the spawn point.</summary>
    public int GetRefPosGX() => m_spawnColumn;

    /// <summary>Returns the row of the spawn point.</summary>
    public int GetRefPosGZ() => m_spawnRow;

    public static int ComposeGridID(int x, int z) => EncodeCoordinate(z) << 16 | EncodeCoordinate(x);

    public static void GetGridXZ(int id, out int x, out int z)
    {
        x = DecodeCoordinate(id & 0xFFFF);
        z = DecodeCoordinate((int)((uint)id >> 16));
    }

    public void GetGridXZ(Vector3 pos, out int x, out int z)
    {
        x = (int)MathF.Floor(Vector3.Dot(m_xdir, pos) / GRID_SIZE_X);
        z = (int)MathF.Floor(Vector3.Dot(m_zdir, pos) / GRID_SIZE_Z);
    }

    public void GetGridXZ(SceneObject unit, out int x, out int z) => GetGridXZ(unit.GetPosition(), out x, out z);

    public static Vector3 SnapToGround(Vector3 point) => point with { Y = GlobalManager.GetHeight(point.X, point.Z) };

    public XGridPos GetGridPos(Vector3 pos)
    {
        GetGridXZ(pos, out var x, out var z);
        return new XGridPos(x, z);
    }

    public XGridPos ToGridCoord(Vector3 pos) => GetGridPos(pos);

    public Vector3 ToWorldCoord(XGridPos cell) => GetGridCenter(cell.x, cell.z);

    public int GetGridID(Vector3 pos)
    {
        GetGridXZ(pos, out var x, out var z);
        return ComposeGridID(x, z);
    }

    public int GetGridID(SceneObject unit) => GetGridID(unit.GetPosition());

    /// <summary>Returns the centre of a cell at the height of the ground.</summary>
    public Vector3 GetGridCenter(int x, int z) => SnapToGround(PointAt(x + 0.5f, z + 0.5f));

    public Vector3 GetGridCenter(int id)
    {
        GetGridXZ(id, out var x, out var z);
        return GetGridCenter(x, z);
    }

    public Vector3 GetGridCenter(Vector3 pos)
    {
        GetGridXZ(pos, out var x, out var z);
        return GetGridCenter(x, z);
    }

    /// <summary>Returns the centre of a cell at height 0.</summary>
    public Vector3 GetGridCenterXZ(int id)
    {
        GetGridXZ(id, out var x, out var z);
        return PointAt(x + 0.5f, z + 0.5f) with { Y = 0 };
    }

    public Vector3 GetGridLeftBottom(int id)
    {
        GetGridXZ(id, out var x, out var z);
        return SnapToGround(PointAt(x, z));
    }

    /// <summary>Whether a cell is on the battlefield.</summary>
    public bool IsGridNavigable(int x, int z) => x >= m_minX && x <= m_maxX && z >= m_minZ && z <= m_maxZ;

    public bool IsGridNavigable(int id)
    {
        GetGridXZ(id, out var x, out var z);
        return IsGridNavigable(x, z);
    }

    /// <summary>Returns the centre of the battlefield cell that is nearest to a point.</summary>
    public Vector3 ClipPositionInGrid(Vector3 pos)
    {
        GetGridXZ(pos, out var x, out var z);
        return GetGridCenter(Math.Clamp(x, m_minX, m_maxX), Math.Clamp(z, m_minZ, m_maxZ));
    }

    /// <summary>
    /// Binds the grid to a spawn point. Also removes the spawn point's tilt and moves it to the centre of its cell.
    /// </summary>
    public void SetRefObject(SceneObject spawnPoint)
    {
        m_spawnPoint = spawnPoint;
        var transform = spawnPoint.Transform;
        transform.EulerAngles = transform.EulerAngles with { X = 0, Z = 0 };
        (m_xdir, m_ydir, m_zdir) = (transform.Right, transform.Up, transform.Forward);
        transform.Position = GetGridCenter(transform.Position);
        GetGridXZ(transform.Position, out m_spawnColumn, out m_spawnRow);
        if (spawnPoint.GetComponent<GridSetting>() is { } setting)
            (fieldWidth, fieldLength) = (setting.fieldWidth, setting.fieldLength);
        m_minX = m_spawnColumn - fieldWidth / 2;
        m_maxX = m_minX + fieldWidth;
        m_minZ = m_spawnRow;
        m_maxZ = m_spawnRow + fieldLength;
    }

    private static int EncodeCoordinate(int v) => (v < 0 ? v + 65535 : v) & 0xFFFF;

    private static int DecodeCoordinate(int v) => v > 32767 ? v - 65535 : v;

    private Vector3 PointAt(float x, float z) => m_xdir * (x * GRID_SIZE_X) + m_zdir * (z * GRID_SIZE_Z);
}
