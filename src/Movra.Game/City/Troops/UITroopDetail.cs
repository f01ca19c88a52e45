namespace Movra.Game;

/// <summary>Shows an overview of the army and lets the player choose its formation.</summary>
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

    /// <summary>Shows a tab: the army or the formations.</summary>
    public void OnClick(string btnName)
    {
        var isArmy = btnName == ArmyTab;
        SetActive("ArmyTopInfo", isArmy);
        SetActive("armyInfo", isArmy);
        SetActive("MarchTopInfo", !isArmy);
        SetActive("marchInfo", !isArmy);
        if (isArmy)
            UpdateArmyList(m_soldiers);
        else
            UpdateMarchList();
    }

    /// <summary>Lists the healthy soldiers.</summary>
    public void UpdateArmyList(JsonTree soldierList)
    {
        var healthy = TroopTable.GetCounts(soldierList, "curnum")
            .OrderByDescending(static kind => TroopTable.Row(kind.id).GetInt("grade"));
        xWidget<XList>("armyList").Fill(healthy, static (card, kind) =>
        {
            card.SetText("soldierName", TroopTable.Name(kind.id));
            card.SetText("soldierNum", kind.count);
            card.ShowSoldier("soldierIcon", TroopTable.Row(kind.id).GetString("head"));
            card.GetWidget<Sprite>("soldierSmallIcon")
                .SetSpriteName(ZubCityController.GetSoldierTypeSpriteName(kind.id));
            card.GetComponent<Button>().SetListener(() => UISoldierDetail.Show(kind.id, 1));
        });
        var wounded = TroopTable.GetTotalCount(soldierList, "hurt");
        SetText("rightInfo", NameValue("warChariot_standbyForce", TroopTable.GetTotalCount(soldierList, "curnum")));
        SetText("CurSoldier", NameValue("castle_tDs", TroopTable.GetTotalCount(soldierList, "sum") - wounded));
        SetActive("DownInfo", wounded >= 1);
        SetText("HurtSoldier", NameValue("warChariot_woundedSoldier", wounded));
    }

    /// <summary>Lists the formations.</summary>
    public void UpdateMarchList() => xWidget<XList>("marchList").Fill(MarchFormation.All, (card, formation) =>
    {
        var isAvailable = card.Need<Button>().Enabled = formation.Number > 0;
        card.SetActive("lock", !isAvailable);
        card.SetActive("soldierInfo", isAvailable);
        if (isAvailable)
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
        var isUnlocked = formation.IsUnlocked(Store) && !City.TechOnUpgrade(formation.Technology);
        var requirement = Text("unlock_need_tec", "\n" + Text(formation.TitleKey));
        card.SetActive("tick", isChosen);
        card.SetActive("shine", isChosen);
        card.SetText("soldierName", Text(formation.TitleKey));
        card.ShowSoldier("soldierIcon", formation.Icon);
        card.GetWidget<Button>("btnDetail").SetListener(
            () => UIRule.Show(RULE_TYPE.COMMON, Text($"queue_Advantage_tips{formation.Number}"), "word_prompt"));
        card.SetActive("soldierFlags", isUnlocked);
        foreach (var (flag, badge) in card.Need("soldierFlags").GetSubObjects().Zip(formation.Badges))
            flag.GetComponent<Sprite>().SetSpriteName(badge);
        card.SetText("unlockDes", isUnlocked ? "" : requirement);
        card.GetComponent<Button>().SetListener(() =>
        {
            if (!isUnlocked)
                ShowMessage(requirement.Replace("\n", ""), true);
            else if (!isChosen)
                City.ReqSoldierFormation(formation.Number, WhileOpen(_ => UpdateMarchList()));
        });
    }
}
