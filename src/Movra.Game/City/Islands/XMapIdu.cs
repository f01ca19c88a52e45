namespace Movra.Game;

/// <summary>
/// An island that can be conquered. The object's name is the island's number. The plots are created when the island is
/// first shown.
/// </summary>
[UsesTemplate("scenes/zhucheng_cto")]
public sealed partial class XMapIdu : XSmartBehaviour
{
    public const string SoundChannel = "Voice_Sound2";

    /// <summary>Height of the plots above the map's root, which puts them level with the city.</summary>
    private const float PlotHeight = 2;

    private const float BreakSpread = 1.8f;
    private const float BreakLift = 1.5f;

    /// <summary>Positions of the plots, as x and z relative to the island's centre.</summary>
    public Vector2[] places { get; set; } = [];

    /// <summary>Name of each plot's model in "models/isle".</summary>
    public string[] looks { get; set; } = [];

    /// <summary>Peak height of the arc in which the explosion throws the plots.</summary>
    public float paowuxian_y { get; set; } = 3;

    /// <summary>Whether the island hasn't reached its final position at the city yet.</summary>
    [NotInTemplate]
    public bool isSeparateState { get; set; }

    /// <summary>Whether the edges of the plots are hidden, because the island is moving.</summary>
    [NotInTemplate]
    public bool isHideAllBian { get; set; }

    /// <summary>Whether the island is rising from the sea or joining the city.</summary>
    public bool isInAction { get; private set; }

    public string m_idu => Object.Name;

    public SceneObject renderObj => Object.Need("renderObj");

    /// <summary>Contains the final position of each plot within the island.</summary>
    public SceneObject finalPoint => Object.Need("finalPoint");

    /// <summary>Contains the position to which the explosion throws each plot.</summary>
    public SceneObject breakPoint => Object.Need("breakPoint");

    public SceneObject fireBtnPoint => Object.Need("mapIdu_other/fireBtnPoint");

    public List<XDiKuai> Plots { get; } = [];

    /// <summary>Creates the plots, and the points to which they move, unless they already exist.</summary>
    public void CreatePlots()
    {
        if (Plots.Count > 0)
            return;
        foreach (var (index, place) in places.Index())
        {
            if (ResourceManager.Load<Template>("models/isle/" + looks[index])?.Instantiate(renderObj) is not { } plot)
                continue;
            var name = NumberFormat.ToInvariant(index + 1);
            var position = new Vector3(place.X, PlotHeight, place.Y);
            plot.Name = "dikuai_" + name;
            plot.Transform.LocalPosition = new SceneObject(name, finalPoint).Transform.LocalPosition = position;
            new SceneObject(name,
                breakPoint).Transform.LocalPosition = (position * BreakSpread) with { Y = PlotHeight + BreakLift };
            Plots.Add(plot.Need<XDiKuai>());
        }
    }

    /// <summary>Moves the island and its plots to their final positions at the city.</summary>
    public void ResetIduUnlockStatePos()
    {
        if (!DiKuaiPosData.diKuaiIndexGlobalPositionData.TryGetValue(m_idu, out var finalPosition))
            return;
        Object.SetPosition(finalPosition);
        SetDikuaiMergeFinalPos();
    }

    /// <summary>Moves the plots to their final positions within the island.</summary>
    public void SetDikuaiMergeFinalPos() =>
        Plots.ForEach(plot => plot.Transform.LocalPosition = PointOf(plot, finalPoint).LocalPosition);

    public void SetBianRedMaterial() => Plots.ForEach(static plot => plot.SetBianRedMaterial());

    public void SetBianHuangMaterial() => Plots.ForEach(static plot => plot.SetBianHuangMaterial());

    public void HideAllBian() => Plots.ForEach(static plot => plot.HideAllBian());

    public void ShowAllBian() => Plots.ForEach(static plot => plot.ShowAllBian());

    private Transform PointOf(XDiKuai plot, SceneObject points) => points.Children[Plots.IndexOf(plot)].Transform;
}
