namespace Movra.Game;

/// <summary>The overview of the army, and the choice of its formation.</summary>
public class UITroopDetail : TroopScreen
{
    private const string ArmyTab = "tab";

    private JsonTree m_soldiers = JsonTree.Empty;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    public static void Show() =>
        City.GetUserSoldider(static soldiers => UIMgr.instance.ShowUI("TroopDetailUI", soldiers));

    [Callable]
    public void UpdateUI() =>
        City.GetUserSoldider(
            WhileOpen(reply => UpdateArmyList(m_soldiers = reply.GetSubJsonTree("soldier_list", JsonTree.Empty))));

    public void OnClick(string btnName)
    {
        var isArmy = btnName == ArmyTab;
        Reveal("ArmyTopInfo", isArmy);
        Reveal("armyInfo", isArmy);
        Reveal("MarchTopInfo", !isArmy);
        Reveal("marchInfo", !isArmy);
        if (isArmy)
            UpdateArmyList(m_soldiers);
        else
            UpdateMarchList();
    }

    public void UpdateArmyList(JsonTree soldierList)
    {
        var standing = TroopRules.Having(soldierList, "curnum")
            .OrderByDescending(static kind => TroopRules.Row(kind.id).GetInt("grade"));
        xWidget<XList>("armyList").Fill(standing, static (card, kind) =>
        {
            card.Put("soldierName", TroopRules.Name(kind.id));
            card.Put("soldierNum", kind.count);
            card.ShowSoldier("soldierIcon", TroopRules.Row(kind.id).GetString("head"));
            card.GetWidget<Sprite>("soldierSmallIcon")
                .SetSpriteName(ZubCityController.GetSoldierTypeSpriteName(kind.id));
            card.GetComponent<Button>().SetListener(() => UISoldierDetail.Show(kind.id, 1));
        });
        var wounded = TroopRules.Total(soldierList, "hurt");
        Put("rightInfo", Fact("warChariot_standbyForce", TroopRules.Total(soldierList, "curnum")));
        Put("CurSoldier", Fact("castle_tDs", TroopRules.Total(soldierList, "sum") - wounded));
        Reveal("DownInfo", wounded >= 1);
        Put("HurtSoldier", Fact("warChariot_woundedSoldier", wounded));
    }

    public void UpdateMarchList() => xWidget<XList>("marchList").Fill(MarchFormation.All, (card, formation) =>
    {
        var isOpen = card.Need<Button>().Enabled = formation.Number > 0;
        card.Reveal("lock", !isOpen);
        card.Reveal("soldierInfo", isOpen);
        if (isOpen)
            ShowFormation(card, formation);
        else
            card.GetComponent<Sprite>().SetGrey(true);
    });

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() => OnClick(Tabs.currentTab!.Name));
        RedrawOn(ShowSoldiers, "soldier_list");
        OnTap("GoHospital", () =>
        {
            if (City.GetBuildIduById(EnumBuildName.Hospital) is not { Length: > 0 } hospital)
                return;
            UIHospitalCureSoldier.Show(hospital);
            CloseUI();
        });
    }

    protected override void Draw()
    {
        m_soldiers = Args.GetSubJsonTree("soldier_list", JsonTree.Empty);
        Tabs.SetTab(ArmyTab, false);
        OnClick(ArmyTab);
    }

    private void ShowSoldiers() => UpdateArmyList(m_soldiers = City.SoldierList);

    private void ShowFormation(SceneObject card, MarchFormation formation)
    {
        var isChosen = Store.GetInt("soldier_formation", 1) == formation.Number;
        var isUnlocked = formation.IsUnlocked(Store);
        var needed = Text("unlock_need_tec", "\n" + Text(formation.Title));
        card.Reveal("tick", isChosen);
        card.Reveal("shine", isChosen);
        card.Put("soldierName", Text(formation.Title));
        card.ShowSoldier("soldierIcon", formation.Icon);
        card.GetWidget<Button>("btnDetail").SetListener(
            () => UIRule.Show(RULE_TYPE.COMMON, Text($"queue_Advantage_tips{formation.Number}"), "word_prompt"));
        card.Reveal("soldierFlags", isUnlocked);
        foreach (var (place, badge) in card.Need("soldierFlags").GetSubObjects().Zip(formation.Badges))
            place.GetComponent<Sprite>().SetSpriteName(badge);
        card.Put("unlockDes", isUnlocked ? "" : needed);
        card.GetComponent<Button>().SetListener(() =>
        {
            if (!isUnlocked)
                Tell(needed.Replace("\n", ""), true);
            else if (!isChosen)
                City.ReqSoldierFormation(formation.Number, WhileOpen(_ => UpdateMarchList()));
        });
    }
}
