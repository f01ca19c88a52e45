namespace Movra.Game;

/// <summary>Shows the details of a type of soldier, and a button to dismiss soldiers of this type.</summary>
public class UISoldierDetail : TroopScreen
{
    private static readonly (string Key, string Column)[] s_stats =
    [
        ("atk_p", "property.atk_p"), ("atk_m", "property.atk_m"), ("hp_max", "property.hp_max"),
        ("word_spd_a", "property.spd_a"), ("teleport_function_54", "weight"), ("def_p", "property.def_p"),
        ("def_m", "property.def_m"), ("strength", "strength"),
        ("word_ran_h", "property.ran_h"), ("Maincity_1_73", "speed"),
    ];

    private string m_soldier_id => Args.GetString("soldier_id");

    public static void Show(string soldier_id, int show_type) =>
        UIMgr.instance.ShowUI("SoldierDetailUI", JsonTree.Create("soldier_id", soldier_id, "show_type", show_type));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("TrainingSoldierUI", "RefreshSelectSoldier");
        Refresh("SoldierUpgradeUI", "TroopDetailUI");
    }

    [Callable]
    public void UpdateLeftInfo()
    {
        var row = TroopTable.Row(m_soldier_id);
        Object.ShowSoldier("Icon", row.GetString("head"));
        SetText("SoldierNum", NameValue("waiting_num", City.GetUpgradeSoliderCount(m_soldier_id)));
        SetText("SoldierSum", NameValue("mail_function_389", City.GetSoliderCount(m_soldier_id)));
        xWidget<Sprite>("SoldierFlag").SetSpriteName(ZubCityController.GetSoldierTypeSpriteName(m_soldier_id));
        UpdateFeature(row.GetSubJsonTree("feature", JsonTree.Empty));
        Object.ShowRange("desc", row);
    }

    public void UpdateRightInfo(JsonTree curSoldier) =>
        xWidget<XList>("RightInfo")
            .FillNameValues(s_stats.Select(stat => (stat.Key, curSoldier.GetString(stat.Column))));

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener("soldier_list", this, _ => UpdateLeftInfo());
        OnTap("RemoveBtn", () =>
        {
            if (City.GetUpgradeSoliderCount(m_soldier_id) < 1)
                ShowMessage("barracks_tips1");
            else
                UIDeleteSoldier.Show(m_soldier_id, 0, CloseUI, UIDeleteSoldier.Soldiers);
        });
    }

    protected override void Draw()
    {
        SetText("title", TroopTable.Name(m_soldier_id));
        UpdateLeftInfo();
        UpdateRightInfo(TroopTable.Row(m_soldier_id));
    }

    private void UpdateFeature(JsonTree features) =>
        xWidget<XList>("features").Fill(features.Keys.Where(key => features.GetFloat(key) > 0), (cell, key) =>
        {
            var percentage = NumberFormat.Percent(features.GetFloat(key));
            cell.GetWidget<Sprite>("icon").SetSpriteName(key);
            cell.SetText("value", percentage);
            cell.GetWidget<Button>("vb").SetListener(() => UITip.ShowTextTip(Text(key, percentage)));
        });
}
