namespace Movra.Game;

/// <summary>One globe of the ring.</summary>
/// <param name="Angle">Of the ring, when this globe stands before the camera.</param>
public sealed record PreviewerEarth(int Id, float Angle, SceneObject EarthGo, SceneObject EarthUI)
{
    public const float Radius = 3.6f;

    // A few kingdoms share the globe with islets, rather than each covering half of it.
    private const int MinPlaces = 20;
    private const float GoldenAngle = 137.5078f;

    public Transform EarthTrans { get; } = EarthGo.Need("EarthRotation").Transform;

    public SceneObject EarthCollider { get; } = EarthGo.Need("EarthCollider");

    public List<KingdomData> KingdomDatas { get; } = [];

    public string WarZone => KingdomDatas[0].serverDara.GetString("cross_zone");

    private SceneObject ModelRoot { get; } = EarthGo.Need("Earth");

    private int Places => Math.Max(MinPlaces, KingdomDatas.Count);

    /// <summary>The angle from the middle of a land to its coast, in radians.</summary>
    private float Reach => 1.5f / MathF.Sqrt(Places);

    /// <summary>Spreads the kingdoms evenly, outwards from the point that faces the camera.</summary>
    public void Settle(IReadOnlyList<JsonTree> kingdoms)
    {
        var points = EarthGo.Need("Points");
        foreach (var row in kingdoms)
            KingdomDatas.Add(new KingdomData(row, Id, points.Need("point").Clone(points)));
        foreach (var (place, kingdom) in KingdomDatas.Index())
        {
            var point = kingdom.KingdomPoint;
            point.Name = $"KingdomCollider_{kingdom.Kid}";
            point.Transform.LocalPosition = Radius * Direction(place);
            point.Need<SphereCollider>().Radius = 0.8f * Radius * Reach;
        }
    }

    /// <summary>The model is made when the globe first comes near.</summary>
    public void ShowModel(bool isShown)
    {
        ModelRoot.SetActive(isShown);
        if (!isShown || ModelRoot.ChildCount > 0)
            return;
        var land = ModelRoot.CheckCreateChildObject("Earth_Model", "Earth_Model")!.Need("land");
        for (var place = 0; place < Places; place++)
        {
            var map = KingdomDatas.ElementAtOrDefault(place)?.serverDara;
            var copy = land.Clone(land.Parent!);
            copy.SetActive(true);
            copy.Transform.LocalRotation = Rotations.LookRotation(-Direction(place), Vector3.UnitY);
            copy.Need("seat").SetActive(map != null);
            copy.Need("seat").SetScale(Reach);
            copy.Need("wilds").SetActive(map == null);
            copy.Need("wilds").SetScale(Reach);
            copy.Need<GlobeLand>().Show(
                map is null || map.GetBool("new_map") ? $"world_{map?.GetInt("map_id", 1) ?? 1}" : "old",
                Reach, map is null ? place : null);
        }
        ModelRoot.SetLayerRecursively(EarthGo.Layer);
    }

    private Vector3 Direction(int place)
    {
        var depth = 2f * (place + 0.5f) / Places - 1;
        var (sin, cos) = MathF.SinCos(place * GoldenAngle * Rotations.ToRadians);
        return new Vector3(MathF.Sqrt(1 - depth * depth) * new Vector2(cos, sin), depth);
    }
}
