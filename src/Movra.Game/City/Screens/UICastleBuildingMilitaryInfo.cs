namespace Movra.Game;

/// <summary>
/// Shows the player's military figures in two sections. The server sends the figures, and a table defines their layout.
/// </summary>
[RequiresChild("1/list", typeof(XListForMultiTemplates))]
[RequiresChild("2/list", typeof(XListForMultiTemplates))]
public class UICastleBuildingMilitaryInfo : ActorScreen
{
    /// <summary>Seconds between updates while the wall burns.</summary>
    private const int FireUpdateSeconds = 10;

    /// <summary>The id of the castle's slot.</summary>
    private string m_build_idu = "";

    public static void Show(string slotId) =>
        UIMgr.instance.ShowUI("CastleBuildingMilitaryInfoUI", JsonTree.Create("build_idu", slotId));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_build_idu = e.ps.GetString("build_idu");
        xWidget<ScrollView>("Panel").ResetPosition();
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, "soldier_list", "time_buff", "update_buff", "wall_data");
    }

    public void UpdateUI()
    {
        xLabel("TitleBG/title").SetTextKey("build_name_" + City.CurBuildingData(m_build_idu).GetString("build_id"));
        City.MainCityBattleView(figures =>
        {
            if (this == null || !IsActive())
                return;
            // Calculate these limits here, because the server already uses the castle's next level while the upgrade is
            // running.
            if (City.TryGetBuildOnUpgradeQueenData(m_build_idu) is not null)
                (figures["maxSoldier"], figures["maxMarch"]) = (World.GetDefaultTroopsNums(), City.GetMarchLimit());
            ShowUI(figures);
            if (City.WallFireSecondsLeft > 0)
                TimerMgr.instance.SetDelayTimer(this, nameof(UICastleBuildingMilitaryInfo), FireUpdateSeconds,
                    UpdateUI);
        });
    }

    public void ShowUI(JsonTree figures)
    {
        for (var section = 1; section <= 2; section++)
        {
            var list = xWidget<XListForMultiTemplates>(section + "/list");
            list.Clear();
            foreach (var (picture, lines) in GetGroups(section))
                ShowGroup(list.AddElementByIndex(((JsonTree)lines!).Count - 1), picture, (JsonTree)lines, figures);
            xLabel(section + "/name").SetTextKey("castle_info" + section);
        }
    }

    /// <summary>Returns the lines of each group in a section, by the name of the group's picture.</summary>
    private static JsonTree GetGroups(int section)
    {
        var groups = new JsonTree();
        foreach (var row in (ConfigManager.GetConfig("kelda_castle_info") ?? JsonTree.Empty).Values.OfType<JsonTree>())
            if (row.GetInt("type") == section && row.GetSubJsonTree("info") is { IsEmpty: false } lines)
                groups[row.GetString("pic_key")] = lines.Clone();
        return groups;
    }

    private static void ShowGroup(Widget? element, string picture, JsonTree lines, JsonTree figures)
    {
        element.FindWidget<XZubViewBox>("vb")?.SetIcon("Mini" + picture, false);
        for (var i = 1; i <= lines.Count; i++)
        {
            if (lines.GetSubJsonTree("info" + i) is not { } line
                || element.FindWidget<Label>(NumberFormat.ToInvariant(i)) is not { } caption
                || FormatFigure(line.GetString("value_key").Split(','), figures) is not { } value)
                continue;
            caption.Text = Localization.NameValue(Localization.Get(line.GetString("key")), "");
            caption.GetWidget<Label>("value").Text = value;
        }
    }

    /// <param name="keys">The key of a figure, or the keys of a figure and of its maximum.</param>
    private static string? FormatFigure(string[] keys, JsonTree figures)
    {
        if (keys is [var current, var max])
            return NumberFormat.Fraction(figures.GetInt(current), figures.GetInt(max));
        if (keys is not [var name])
            return null;
        var value = figures.GetFloat(name);
        var text = name == "spd_train" ? NumberFormat.Percent(value) : NumberFormat.Grouped((long)MathF.Round(value));
        return value < 0 ? $"[C83B3B]{text}[-]" : text;
    }
}
