namespace Movra.Game;

/// <summary>
/// Draws the kingdoms on a ring of globes and shows them as a picture on a screen. Each war zone has one or more
/// globes.
/// </summary>
[UsesTemplate("UI/EarthWorldUI")]
public sealed partial class PreviewerEarthManager : XSmartBehaviour
{
    private const int MaxKingdomsPerGlobe = 78;
    private const float FrontAngle = 45;

    // The picture is drawn larger than it is shown, to smooth its edges.
    private const float DrawnScale = 1.4f;

    private readonly List<PreviewerEarth> m_earthList = [];
    private readonly Dictionary<int, KingdomData> m_kingdomLookup = [];
    private PreviewerEarth? m_current;
    private Picture m_picture = null!;
    private SceneObject UIRoot = null!;
    private RenderTexture? m_renderTexture;
    private int m_nearestIndex;

    public static PreviewerEarthManager Instance =>
        GlobalManager.root.CheckCreateChildObject("PreviewerEarth", "PreviewerEarth")!.Need<PreviewerEarthManager>();

    public float spaceRadius { get; set; } = 31.1127f;

    /// <summary>The angle between neighbouring globes, in degrees.</summary>
    public float spaceAngle { get; set; } = 18;

    /// <summary>
    /// Called when another globe comes to the front, with its range of kingdoms, its war zone, and whether there are
    /// globes to its left and right.
    /// </summary>
    [NotInTemplate]
    public Action<string, string, bool, bool>? KingdomRangeCb { get; set; }

    /// <summary>The kingdom that faces the player when the globe opens.</summary>
    public int CurKid { get; private set; }

    public IReadOnlyList<PreviewerEarth> Earths => m_earthList;

    public Camera Camera => field ??= Object.GetComponentInChildren<Camera>(includeInactive: true)!;

    private SceneObject m_earthRoot => field ??= Object.Need("EarthRoot");

    private static int Layer => Layers.Get("RTT_0");

    /// <summary>Returns the kingdoms that haven't been merged into others.</summary>
    public static List<JsonTree> GetServerList(JsonTree data) =>
        data.GetSubJsonTreeList("server").FindAll(static row => row.GetInt("earth_hide") == 0);

    public KingdomData? GetKingdomData(int kid) => m_kingdomLookup.GetValueOrDefault(kid);

    /// <summary>Whether a kingdom is one of the two newest.</summary>
    public bool IsHotKingdom(int kid) =>
        m_earthList is [.., var last] && last.KingdomDatas.TakeLast(2).Any(kingdom => kingdom.Kid == kid);

    /// <param name="uiRoot">The object over the picture. It contains "earth_item" and "earth_kingdom_item", which are
    /// copied for each label and card.</param>
    public void Show(Picture picture, JsonTree data, SceneObject uiRoot)
    {
        Close();
        Object.SetActive(true);
        m_picture = picture;
        UIRoot = uiRoot;
        CurKid = FindCurrentKingdom(data);
        m_nearestIndex = -1;
        FitPicture();
        var kingdomsPerGlobe = data.GetInt("earth_server") is > 0 and < MaxKingdomsPerGlobe and var configured
            ? configured : MaxKingdomsPerGlobe;
        foreach (var zone in GetServerList(data).OrderBy(static row => row.GetInt("kid"))
            .GroupBy(static row => row.GetInt("cross_zone"))
            .OrderBy(static zone => zone.Key))
            foreach (var kingdoms in zone.Chunk(kingdomsPerGlobe))
                AddEarth(kingdoms);
        Object.SetLayerRecursively(Layer);
        Camera.CullingMask = Object.NeedInChildren<Light>().CullingMask = 1 << Layer;
        if ((GetKingdomData(CurKid) ?? m_kingdomLookup.Values.FirstOrDefault()) is not { } own)
            return;
        SetCurrent(m_earthList[own.EarthIndex]);
        RingAngle = targetAngle = m_current!.Angle;
        Camera.Transform.Parent!.Position = m_current.EarthGo.Transform.Position;
        StartOpeningFlight(own);
    }

    public void Close()
    {
        Tween.StopAll(Object);
        foreach (var earth in m_earthList)
        {
            HideKingdomCards(earth);
            Destroy(earth.EarthGo);
            Destroy(earth.EarthUI);
        }
        m_earthList.Clear();
        m_kingdomLookup.Clear();
        m_renderTexture?.Release();
        m_renderTexture = null;
        m_current = null;
        m_curState = State.None;
        m_nextState = State.None;
        isScaling = false;
        isDragStart = false;
        canSwitchToFarView = true;
        AllowInput(false);
        Object.SetActive(false);
    }

    /// <summary>Matches the picture's resolution to its size in the window.</summary>
    private void FitPicture()
    {
        var scale = DrawnScale * (Engine.Widgets.UIRoot.Current?.PixelsPerUnit ?? 1);
        var (width, height) =
            (Math.Max(1, (int)(m_picture.Width * scale)), Math.Max(1, (int)(m_picture.Height * scale)));
        if (m_renderTexture is { } shown && (shown.Width, shown.Height) == (width, height))
            return;
        m_renderTexture?.Release();
        m_picture.Texture = Camera.Target = m_renderTexture = new RenderTexture(width, height);
        Camera.FixedAspect = (float)width / height;
    }

    private static int FindCurrentKingdom(JsonTree data)
    {
        var ownServer = data.GetSubJsonTreeList("user_server").FirstOrDefault() ?? JsonTree.Empty;
        var kingdoms = data.GetSubJsonTreeList("server");
        var key = GlobalManager.SELF_IN_ANCIENT
            && !kingdoms.Exists(row => row.GetInt("kid") == ownServer.GetInt("curKid"))
            ? "back_id"
            : "kid";
        var kid = ownServer.GetInt(key == "kid" ? "curKid" : key);
        return kingdoms.Find(row => row.GetInt(key) == kid)?.GetInt("earth_hide") is > 0 and var successor
            ? successor : kid;
    }

    private void AddEarth(JsonTree[] kingdoms)
    {
        var id = m_earthList.Count;
        var earth = new PreviewerEarth(
            id, FrontAngle - spaceAngle * id, m_earthRoot.Need("Preview_Earth_Prefab").Clone(m_earthRoot),
            UIRoot.Need("earth_item").Clone(UIRoot));
        (earth.EarthGo.Name, earth.EarthUI.Name, earth.EarthCollider.Name) =
            ($"Earth_{id}", $"EarthInfoUI{id}", $"EarthCollider_{id}");
        earth.EarthGo.SetActive(true);
        earth.EarthGo.Transform.LocalPosition =
            Vector3.Transform(-spaceRadius * Vector3.UnitX, Rotations.FromAxisAngle(Vector3.UnitZ, spaceAngle * id));
        // Keeps north up when the globe is in front.
        earth.EarthGo.Transform.LocalRotation = Rotations.FromAxisAngle(Vector3.UnitZ, -earth.Angle);
        earth.EarthUI.SetText("Label", $"K{kingdoms[0].GetInt("kid")} - K{kingdoms[^1].GetInt("kid")}");
        earth.AddKingdoms(kingdoms);
        m_earthList.Add(earth);
        foreach (var kingdom in earth.KingdomDatas)
            m_kingdomLookup[kingdom.Kid] = kingdom;
    }

    private void SetCurrent(PreviewerEarth earth)
    {
        if (ReferenceEquals(earth, m_current))
            return;
        if (m_current != null)
            HideKingdomCards(m_current);
        m_current = earth;
        KingdomRangeCb?.Invoke(
            $"K{earth.KingdomDatas[0].Kid}-K{earth.KingdomDatas[^1].Kid}", earth.WarZone, earth.Id > 0,
            earth.Id + 1 < m_earthList.Count);
    }

    private PreviewerEarth FindNearestGlobe() =>
        m_earthList[Math.Clamp((int)MathF.Ceiling((FrontAngle - targetAngle) / spaceAngle - 0.5f), 0,
            m_earthList.Count - 1)];

    /// <summary>Shows the models of the globe in front and its neighbours, and hides the others.</summary>
    private void UpdateModels()
    {
        if (FindNearestGlobe().Id == m_nearestIndex)
            return;
        m_nearestIndex = FindNearestGlobe().Id;
        foreach (var earth in m_earthList)
            earth.ShowModel(Math.Abs(earth.Id - m_nearestIndex) <= 1);
    }
}
