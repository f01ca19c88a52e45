namespace Movra.Game;

/// <summary>
/// An island that can be conquered, named by its number. Its plots are created when it is first shown.
/// </summary>
[UsesTemplate("scenes/zhucheng_cto")]
public sealed partial class XMapIdu : XSmartBehaviour
{
    public const string Voice = "Voice_Sound2";

    /// <summary>Height above the map root at which a plot is level with the city.</summary>
    private const float PlotHeight = 2;

    private const float BreakSpread = 1.8f;
    private const float BreakLift = 1.5f;

    /// <summary>Positions of the plots, as x and z relative to the island's centre.</summary>
    public Vector2[] places { get; set; } = [];

    /// <summary>Name of each plot's model in "models/isle".</summary>
    public string[] looks { get; set; } = [];

    /// <summary>The height to which the explosion throws the plots.</summary>
    public float paowuxian_y { get; set; } = 3;

    /// <summary>Whether the island is away from its final position at the city.</summary>
    [NotInTemplate]
    public bool isSeparateState { get; set; }

    /// <summary>Whether the plots show no edges, because they are moving.</summary>
    [NotInTemplate]
    public bool isHideAllBian { get; set; }

    public bool isInAction { get; private set; }

    public string m_idu => Object.Name;

    public SceneObject renderObj => Object.Need("renderObj");

    public SceneObject finalPoint => Object.Need("finalPoint");

    public SceneObject breakPoint => Object.Need("breakPoint");

    public SceneObject fireBtnPoint => Object.Need("mapIdu_other/fireBtnPoint");

    public List<XDiKuai> Plots { get; } = [];

    /// <summary>Creates the plots and the points they move to, unless they exist already.</summary>
    public void CreatePlots()
    {
        if (Plots.Count > 0)
            return;
        foreach (var (index, place) in places.Index())
        {
            if (ResourceManager.Load<Template>("models/isle/" + looks[index])?.Instantiate(renderObj) is not { } plot)
                continue;
            var name = NumberFormat.LevelKey(index + 1);
            var at = new Vector3(place.X, PlotHeight, place.Y);
            plot.Name = "dikuai_" + name;
            plot.Transform.LocalPosition = new SceneObject(name, finalPoint).Transform.LocalPosition = at;
            new SceneObject(name,
                breakPoint).Transform.LocalPosition = (at * BreakSpread) with { Y = PlotHeight + BreakLift };
            Plots.Add(plot.Need<XDiKuai>());
        }
    }

    public void ResetIduUnlockStatePos()
    {
        if (!DiKuaiPosData.diKuaiIndexGlobalPositionData.TryGetValue(m_idu, out var home))
            return;
        Object.SetPosition(home);
        SetDikuaiMergeFinalPos();
    }

    public void SetDikuaiMergeFinalPos() =>
        Plots.ForEach(plot => plot.Transform.LocalPosition = PointOf(plot, finalPoint).LocalPosition);

    public void SetBianRedMaterial() => Plots.ForEach(static plot => plot.SetBianRedMaterial());

    public void SetBianHuangMaterial() => Plots.ForEach(static plot => plot.SetBianHuangMaterial());

    public void HideAllBian() => Plots.ForEach(static plot => plot.HideAllBian());

    public void ShowAllBian() => Plots.ForEach(static plot => plot.ShowAllBian());

    private Transform PointOf(XDiKuai plot, SceneObject points) => points.Children[Plots.IndexOf(plot)].Transform;
}
