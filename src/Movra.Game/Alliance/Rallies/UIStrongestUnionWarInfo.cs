namespace Movra.Game;

/// <summary>Lists the rallies that an alliance leads, and those against it.</summary>
public class UIStrongestUnionWarInfo : XUnionUI
{
    public const string Screen = "StrongestUnionWarInfoUI";

    private const string AttackTab = "Atk";

    private string gid = "";

    public UIStrongestUnionWarInfo() => isNeedGoBack = true;

    protected override bool IsForMembers => true;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("WarToggle");

    public static void Show(string gid) => Open(Screen, "gid", gid);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        gid = e.ps.GetString("gid");
        UpdateWarInfo();
        UpdateWallList(World.massDic);
        UpdateBadges();
    }

    [Callable]
    public void UpdateWarInfo()
    {
        Tabs.SetTab(AttackTab, isFireEvent: false);
        World.SendMsgMassGroupReq();
    }

    [Callable]
    public void UpdateWallList(IDictionary<string, JsonTree> rallies) =>
        ShowList(JsonTree.Create("massList", rallies.Values.ToList()));

    [Callable]
    public void ShowList(JsonTree data)
    {
        var isAttack = Tabs.currentTab?.Object.Name == AttackTab;
        var rallies = data.GetSubJsonTreeList("massList")
            .FindAll(rally => rally.GetString(isAttack ? "publisher.gId" : "beAttack.gId") == gid);
        xWidget<XList>("list").Refill(rallies, (row, rally) => Draw(row, new RallyRecord(rally, isAttack)));
        SetActive("noRally", rallies.Count == 0);
        SetText("noRally", Text(isAttack ? "rally_none" : "rally_none_against"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() =>
        {
            World.SendMsgMassGroupReq();
            xWidget<ScrollView>("scroll").ResetPosition();
        });
        Listen("update_rally_num", UpdateBadges);
    }

    private static void Draw(SceneObject row, RallyRecord rally)
    {
        row.SetSprite("leftBg", rally.IsAttack ? "war_side_own" : "war_side_foe");
        row.SetSprite("rightBg", rally.IsAttack ? "war_side_foe" : "war_side_own");
        RallyRecord.ShowSide(row, "leftName", "leftHead", rally.LeaderNameAndIcon);
        RallyRecord.ShowSide(row, "rightName", "rightHead", rally.TargetNameAndIcon);
        row.SetActive("leftIcon", rally.IsAttack);
        row.SetActive("rightIcon", !rally.IsAttack);
        row.SetText(rally.IsAttack ? "leftIcon"
            : "rightIcon", NumberFormat.Fraction(rally.SoldierCount, rally.Capacity));
        rally.StartCountdownBar(row.Need("slider"), World.SendMsgMassGroupReq);
        row.SetListener(() => OpenRally(rally));
    }

    private static void OpenRally(RallyRecord rally)
    {
        var (k, x, y) = rally.Target.GetPosition();
        var building = rally.IsAttack ? null : rally.Building;
        if ((building == null ? rally.Publisher.GetInt("k") : k) != Lord.k)
            ShowMessage("msg_map1_ac");
        else if (building == null)
            UIRallyShow.Show(rally.Id);
        else
            UIUnionBuildingBuild.Show((MAP_TP)building.GetInt("map_type", (int)MAP_TP.GUILD_FLAG),
                MapRecords.CreatePosition(k, x, y),
                JsonTree.Create(
                    "buildId", rally.Target.GetString("buildId"),
                    "status", rally.Target.GetInt("flagState", (int)FlagState.FLAG_STATE_NORMAL)));
    }

    private void UpdateBadges()
    {
        xSubObject(AttackTab).SetGuideCount(World.rallyList.Count);
        xSubObject("Defense").SetGuideCount(World.beRallyList.Count);
    }
}
