namespace Movra.Game;

/// <summary>Lets the player choose a region, and shows how fast its servers reply.</summary>
public class UIRegionSelect : XUI
{
    private const string LastRegionKey = "cur_region_server";
    private const int MinNormalPing = 2000;
    private const int MinSlowPing = 5000;

    private List<JsonTree> m_region_list = [];
    private UIEventCallback? m_cb;
    private int m_shownHash;

    public UIRegionSelect() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <summary>The chosen region; null until the player has chosen one.</summary>
    public static JsonTree? selected { get; private set; }

    public static void Show(List<JsonTree> list, UIEventCallback cb) =>
        UIMgr.instance.ShowUI("RegionSelectUI", JsonTree.Create("region_list", list, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<Toggle>("newmap").Value = true;
        m_region_list = e.ps.GetSubJsonTreeList("region_list");
        m_cb = e.ps.GetUIEventCallback("cb");
        var lastRegion = PreferenceStore.Current.GetString(LastRegionKey);
        selected = m_region_list.Find(region => region.GetString("name") == lastRegion);
        UpdateUI();
    }

    /// <summary>Does nothing, because the game needs a region.</summary>
    public override void OnEscape()
    {
    }

    /// <summary>
    /// Returns the text key, colour and icon for a region's delay in milliseconds. A negative delay means that none has
    /// been measured.
    /// </summary>
    internal static (string Text, string Color, string Icon) GetPingGrade(int ping) => ping switch
    {
        < 0 or >= MinSlowPing => ("s_ping_slow", "red", "icon_latency_3"),
        >= MinNormalPing => ("s_ping_normal", "yellow", "icon_latency_2"),
        _ => ("s_ping_fast", "green", "icon_latency_1"),
    };

    protected override void OnStart()
    {
        base.OnStart();
        xButton("select").SetListener(Select);
    }

    /// <summary>Updates the list as soon as a region's delay has been measured.</summary>
    protected override void OnRenderFrameUpdate()
    {
        if (m_shownHash != GetListHash())
            UpdateUI();
    }

    private int GetListHash()
    {
        var hash = new HashCode();
        foreach (var region in m_region_list)
            hash.Add((region.GetString("name"), region.GetInt("ping_val")));
        return hash.ToHashCode();
    }

    private void UpdateUI()
    {
        m_shownHash = GetListHash();
        var list = xWidget<XList>("region_list");
        if (list.count != m_region_list.Count)
            list.Resize(m_region_list.Count);
        for (var i = 0; i < m_region_list.Count; i++)
            ShowRegion(list[i].Object, m_region_list[i]);
    }

    private void ShowRegion(SceneObject row, JsonTree region)
    {
        var ping = region.GetInt("ping_val");
        var (textKey, color, icon) = GetPingGrade(ping);
        row.GetWidget<Label>("name").SetTextKey(region.GetString("name"));
        row.GetWidget<Label>("ping_val").Text = ping < 0
            ? "---"
            : string.Create(CultureInfo.InvariantCulture, $" {ping} ms");
        var grade = row.GetWidget<Label>("ping_grade");
        grade.SetTextKey(textKey);
        grade.Color = XColorTable.NameToColor(color);
        row.GetWidget<Sprite>("icon_latency").SetSpriteName(icon);
        row.FindSubObjectRecursive("selected")?.SetActive(ReferenceEquals(region, selected));
        row.SetListener(() =>
        {
            selected = region;
            PreferenceStore.Current.SetString(LastRegionKey, region.GetString("name"));
            UpdateUI();
        });
    }

    private void Select()
    {
        GlobalManager.IS_NEW_MAP = xWidget<Toggle>("newmap").Value;
        if (selected is { } region)
            m_cb?.Invoke(region);
        else
            UIMgr.instance.ShowMessage("s_select_region_first");
    }
}
