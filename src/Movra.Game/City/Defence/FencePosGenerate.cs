namespace Movra.Game;

/// <summary>
/// Creates the points where fences can be built, arranged in an arc or a right angle around this object.
/// </summary>
public sealed class FencePosGenerate : XSmartBehaviour
{
    public enum enType
    {
        RightAngle = 0,
        Circle = 1,
    }

    public enType type { get; set; }

    public float radius { get; set; }

    /// <summary>The distance from one point to the next.</summary>
    public float woodDiameter { get; set; }

    /// <summary>Number of points. In a right angle, an even number is raised by 1.</summary>
    public int woodNum { get; set; }

    /// <summary>Name of the template for a fence point.</summary>
    public string block { get; set; } = "";

    /// <summary>Returns the position of each point and its rotation in degrees, relative to the object.</summary>
    public IEnumerable<(Vector3 Position, float Yaw)> Layout()
    {
        if (type == enType.Circle)
        {
            var angleStep = 2 * MathF.Asin(woodDiameter / (2 * radius));
            foreach (var angle in Enumerable.Range(0, Math.Max(0, woodNum))
                .Select(i => angleStep * (i - (woodNum - 1) / 2f)))
                yield return (
                    new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * radius, angle / Rotations.RadiansPerDegree);
            yield break;
        }
        var corner = new Vector3(radius, 0, radius);
        for (var i = 0; i <= woodNum / 2; i++)
            yield return (corner - Vector3.UnitX * woodDiameter * i, 0);
        for (var i = 1; i <= woodNum / 2; i++)
            yield return (corner - Vector3.UnitZ * woodDiameter * i, 90);
    }

    public void CreatePos()
    {
        Object.DestroyAllChildren();
        foreach (var (i, (position, yaw)) in Layout().Index())
        {
            var point = GlobalManager.CreateTemplate(Object, block)!;
            (point.Name, point.Need<FenceSpawnPos>().spawnID) = (NumberFormat.ToInvariant(i + 1), Object.Name);
            (point.Transform.LocalPosition, point.Transform.LocalEulerAngles) = (position, new Vector3(0, yaw, 0));
        }
    }

    protected override void OnStart() => CreatePos();
}
