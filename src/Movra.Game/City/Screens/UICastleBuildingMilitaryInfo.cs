namespace Movra.Game;

/// <summary>The castle's military figures in two sections. The server sends them, a table says how they are shown.</summary>
[RequiresChild("TitleBG/title", typeof(Label))]
[RequiresChild("Panel", typeof(ScrollView))]
[RequiresChild("1/list", typeof(XListForMultiTemplates))]
[RequiresChild("2/list", typeof(XListForMultiTemplates))]
public class UICastleBuildingMilitaryInfo : XUI
{
    private string m_build_idu = "";

    public UICastleBuildingMilitaryInfo() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController()!;

    public static void Show(string build_idu) => UIMgr.instance.ShowUI("CastleBuildingMilitaryInfoUI", JsonTree.Create("build_idu", build_idu));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_build_idu = e.ps.GetString("build_idu");
        UpdateUI();
    }

    public void UpdateUI()
    {
        xLabel("TitleBG/title").SetTextKey("build_name_" + City.CurBuildingData(m_build_idu).GetString("build_id"));
        GlobalManager.requestMgr.Request("BuildingAction.mainCityBattleView", new JsonTree(), (_, _, _, data) =>
        {
            if (this == null || !IsActive())
                return;
            // The server counts with the level that the castle is rising to.
            if (City.TryGetBuildOnUpgradeQueenData(m_build_idu) is not null)
                data["maxSoldier"] = City.maxArmySize;
            ShowUI(data);
        });
    }

    public void ShowUI(JsonTree data)
    {
        xWidget<ScrollView>("Panel")!.ResetPosition();
        for (var section = 1; section <= 2; section++)
        {
            var list = xWidget<XListForMultiTemplates>(section + "/list")!;
            list.Clear();
            foreach (var group in (ConfigManager.GetConfig("kelda_castle_info") ?? JsonTree.Empty).Values.OfType<JsonTree>())
                if (group.GetInt("type") == section && group.GetSubJsonTree("info") is { IsEmpty: false } lines)
                    ShowGroup(list.AddElementByIndex(lines.Count - 1), group.GetString("pic_key"), lines, data);
            xLabel(section + "/name").SetTextKey("castle_info" + section);
        }
    }

    private static void ShowGroup(Widget? element, string icon, JsonTree lines, JsonTree data)
    {
        element.GetWidget<Sprite>("vb/Icon").SetSpriteName("Mini" + icon);
        for (var i = 1; i <= lines.Count; i++)
            if (lines.GetSubJsonTree("info" + i) is { } line && element.GetWidget<Label>(i.ToString(CultureInfo.InvariantCulture)) is { } label)
                label.Text = $"{Localization.Get(line.GetString("key"))}:{ToText(line.GetString("value_key").Split(','), data)}[-]";
    }

    private static string ToText(string[] names, JsonTree data)
    {
        if (names.Length == 2)
            return $" {data.GetInt(names[0])}/{data.GetInt(names[1])}";
        var value = data.GetFloat(names[0]);
        var text = names[0] == "spd_train" ? (value * 100).ToString("G7", CultureInfo.InvariantCulture) + "%" : $"{MathF.Round(value)}";
        return value < 0 ? "[-] [C83B3B]" + text : " " + text;
    }
}
