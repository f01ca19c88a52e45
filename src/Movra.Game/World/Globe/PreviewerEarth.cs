namespace Movra.Game;

/// <summary>A globe with kingdoms. All globes stand in a ring.</summary>
/// <param name="Angle">The ring's angle at which this globe is in front of the camera, in degrees.</param>
public sealed record PreviewerEarth(int Id, float Angle, SceneObject EarthGo, SceneObject EarthUI)
{
    public const float Radius = 3.6f;

    // The minimum number of lands on a globe. If a globe has fewer kingdoms, islets are added, so that its lands don't
    // get too large.
    private const int MinLands = 20;
    private const float GoldenAngle = 137.5078f;

    public Transform EarthTrans { get; } = EarthGo.Need("EarthRotation").Transform;

    public SceneObject EarthCollider { get; } = EarthGo.Need("EarthCollider");

    public List<KingdomData> KingdomDatas { get; } = [];

    public string WarZone => KingdomDatas[0].serverDara.GetString("cross_zone");

    private SceneObject ModelRoot { get; } = EarthGo.Need("Earth");

    private int LandCount => Math.Max(MinLands, KingdomDatas.Count);

    /// <summary>The angle between a land's centre and its coast, in radians.</summary>
    private float LandAngle => 1.5f / MathF.Sqrt(LandCount);

    /// <summary>
    /// Adds kingdoms and spreads them evenly over the globe, beginning at the point that faces the camera.
    /// </summary>
    public void AddKingdoms(IReadOnlyList<JsonTree> kingdoms)
    {
        var points = EarthGo.Need("Points");
        foreach (var row in kingdoms)
            KingdomDatas.Add(new KingdomData(row, Id, points.Need("point").Clone(points)));
        foreach (var (index, kingdom) in KingdomDatas.Index())
        {
            var point = kingdom.KingdomPoint;
            point.Name = $"KingdomCollider_{kingdom.Kid}";
            point.Transform.LocalPosition = Radius * Direction(index);
            point.Need<SphereCollider>().Radius = 0.8f * Radius * LandAngle;
        }
    }

    /// <summary>Shows or hides the globe's model, which is created when it is first shown.</summary>
    public void ShowModel(bool isShown)
    {
        ModelRoot.SetActive(isShown);
        if (!isShown || ModelRoot.ChildCount > 0)
            return;
        var land = ModelRoot.CheckCreateChildObject("Earth_Model", "Earth_Model")!.Need("land");
        for (var index = 0; index < LandCount; index++)
        {
            var kingdom = KingdomDatas.ElementAtOrDefault(index)?.serverDara;
            var landCopy = land.Clone(land.Parent!);
            landCopy.SetActive(true);
            landCopy.Transform.LocalRotation = Rotations.LookRotation(-Direction(index), Vector3.UnitY);
            landCopy.Need("seat").SetActive(kingdom != null);
            landCopy.Need("seat").SetScale(LandAngle);
            landCopy.Need("wilds").SetActive(kingdom == null);
            landCopy.Need("wilds").SetScale(LandAngle);
            landCopy.Need<GlobeLand>().Show(
                kingdom is null || kingdom.GetBool("new_map") ? $"world_{kingdom?.GetInt("map_id", 1) ?? 1}" : "old",
                LandAngle, kingdom is null ? index : null);
        }
        ModelRoot.SetLayerRecursively(EarthGo.Layer);
    }

    private Vector3 Direction(int index)
    {
        var depth = 2f * (index + 0.5f) / LandCount - 1;
        var (sin, cos) = MathF.SinCos(index * GoldenAngle * Rotations.RadiansPerDegree);
        return new Vector3(MathF.Sqrt(1 - depth * depth) * new Vector2(cos, sin), depth);
    }
}
