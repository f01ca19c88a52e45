namespace Movra.Game;

// Directions, distances and areas on the battle grid.
public partial class GridManager
{
    public static float DistanceXZ(Vector3 p1, Vector3 p2) => MathF.Sqrt(SqrDistanceXZ(p1, p2));

    public static float SqrDistanceXZ(Vector3 p1, Vector3 p2) => ((p1 - p2) with { Y = 0 }).LengthSquared();

    public static int GetGridDistanceSquare(int x1, int z1, int x2, int z2) =>
        (x1 - x2) * (x1 - x2) + (z1 - z2) * (z1 - z2);

    public static int GetGridDistanceSquare(int id1, int id2)
    {
        GetGridXZ(id1, out var x1, out var z1);
        GetGridXZ(id2, out var x2, out var z2);
        return GetGridDistanceSquare(x1, z1, x2, z2);
    }

    public static int GetGridDistance(int x1, int z1, int x2, int z2) =>
        (int)MathF.Sqrt(GetGridDistanceSquare(x1, z1, x2, z2));

    public static int GetGridDistance(int id1, int id2) => (int)MathF.Sqrt(GetGridDistanceSquare(id1, id2));

    public int GetGridDistanceSquare(Vector3 pos1, Vector3 pos2) =>
        GetGridDistanceSquare(GetGridID(pos1), GetGridID(pos2));

    public int GetGridDistance(Vector3 pos1, Vector3 pos2) => GetGridDistance(GetGridID(pos1), GetGridID(pos2));

    public int GetGridZDistance(Vector3 pos1, Vector3 pos2) => Math.Abs(GetGridPos(pos1).z - GetGridPos(pos2).z);

    public Vector3 GetForwardDirection() => m_zdir;

    public Vector3 GetRightDirection() => m_xdir;

    public Vector3 GetUpDirection() => m_ydir;

    /// <summary>Returns the direction in which the side of a unit or player attacks.</summary>
    public Vector3 GetForwardDirection(SceneObject unit) => unit.IsMainPlayerHero() ? m_zdir : -m_zdir;

    public Vector3 GetRightDirection(SceneObject unit) => unit.IsMainPlayerHero() ? m_xdir : -m_xdir;

    /// <summary>Returns the position of the spawn point to which the grid is bound.</summary>
    public Vector3 GetRefPos() => m_spawnPoint != null ? m_spawnPoint.GetPosition() : Vector3.Zero;

    /// <summary>Returns 1 if a unit faces in the grid's forward direction, otherwise -1.</summary>
    public int GetDirZFactor(SceneObject unit) => Vector3.Dot(m_zdir, unit.Transform.Forward) > 0 ? 1 : -1;

    public int GetForwardFactor(SceneObject unit) => GetDirZFactor(unit);

    /// <summary>
    /// Returns the bounds of a block of cells. Its centre lies <paramref name="z_offset"/> rows ahead of a point.
    /// </summary>
    public void GetGridAreaRange(
        int dir_factor, Vector3 pos, int width, int length, int z_offset, out int min_x, out int max_x, out int min_z,
        out int max_z)
    {
        GetGridXZ(pos, out var x, out var z);
        z += dir_factor * z_offset;
        (min_x, max_x, min_z, max_z) = (x - width / 2, x + width / 2, z - length / 2, z + length / 2);
    }

    public void GetGridAreaRange(
        string attackerCamp, Vector3 pos, int width, int length, int z_offset, out int min_x, out int max_x,
        out int min_z, out int max_z)
        => GetGridAreaRange(
            GlobalManager.GetCampAttackDirFactor(attackerCamp), pos, width, length, z_offset, out min_x, out max_x,
            out min_z, out max_z);
}
