using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>Shows the alliance's armies in a wonder, and what the player can do with them.</summary>
public class UIWonderGarrison : WorldScreen
{
    public const string Screen = "WonderGarrisonUI";

    private JsonTree data = JsonTree.Empty;

    private int k => Args.GetInt("k");

    private int wonderId => Args.GetInt("wonderId");

    private JsonTree WonderPosition => MapRecords.CreatePosition(k, Args.GetInt("x"), Args.GetInt("y"));

    private JsonTree Publisher => data.SubTree("publisher");

    private int total => Publisher.GetInt("total");

    private int currentSum => XRallyInfoPanel.GetMembers(data).Sum(static member => member.GetInt("sum"));

    private bool isPublisher => Publisher.GetString("uid") == Lord.uidk;

    private JsonTree? joinMarchInfo =>
        data.GetSubJsonTreeList("participant").Find(static member => member.GetString("uid") == Lord.uidk);

    public static void Show(int k, int x, int y, int wonderId) =>
        Open(Screen, "k", k, "x", x, "y", y, "wonderId", wonderId);

    [Callable]
    public void UpdateUI(JsonTree info)
    {
        if (info.GetInt("k") != k || info.GetInt("wonderId") != wonderId)
            return;
        data = info;
        SetActive("Info", true);
        UpdateLordUI();
        UpdatePublisherInfo();
        XRallyInfoPanel.Fill(List("list"), XRallyInfoPanel.GetMembers(data),
            (row, member) => row.Show(member, new MemberRowOptions(
                "rally_function_45", Arrived: RefreshData,
                SendHome: isPublisher && member.GetString("uid") != Lord.uidk
                    ? () => SendHome(member.GetString("uid"))
                    : null)));
    }

    public void RefreshData() => World.ReqWonderView(k, wonderId);

    protected override void OnStart()
    {
        base.OnStart();
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_WONDER_DATA_SYNC, this, OnWonderChanged);
        OnResync(RefreshData);
        Listen("OnRemoveGroup", CloseUI);
        OnTap("Tips", () => UIWonderRule.Show($"{wonderId}", null));
        BindAction("SupportBtn", () =>
        {
            if (Publisher.IsEmpty)
                ConfirmMarch(StartGarrison);
            else
                Join();
        });
        BindAction("ChangeDefenseTeamBtn", () => ConfirmMarch(() => ShowConfirm(Text("Maincity_148"), ChangeTeam)));
        BindAction("WithdrawSupportBtn", Withdraw);
        BindAction("SupplyBtn", Supply);
        BindAction("DissolveRallyBtn", () =>
        {
            World.ReqWonderDismiss(k, wonderId);
            CloseUI();
        });

        void BindAction(string button, Action action) => OnTap(button, () =>
        {
            if (CheckInOwnKingdom(WonderPosition))
                action();
        });
    }

    protected override void Draw()
    {
        SetActive("Info", false);
        SetText("title", Wonders.GetName($"{wonderId}"));
        xWidget<Picture>("TargetIcon").ShowPicture($"{wonderId}");
        RefreshData();
    }

    private void OnWonderChanged(XEvent e)
    {
        if (e.ps.GetInt("k") != k || e.ps.GetInt("wonderId") != wonderId)
            return;
        // Closes the screen if another alliance has captured the wonder, or if the contest is over and no garrison is
        // needed.
        if (e.ps.GetString("gid", Union.gid) != Union.gid || e.ps.GetInt("state", 1) == 0)
            CloseUI();
        else
            RefreshData();
    }

    private void UpdateLordUI()
    {
        SetActive("Publisher", !Publisher.IsEmpty);
        SetActive("noTroops", Publisher.IsEmpty);
        xWidget<Picture>("PublisherIcon").Image = Lord.GetHeadSpriteName(Publisher.GetString("head"));
        SetText("PublisherName", WithAllianceTag(Publisher.GetString("gName"), Publisher.GetString("name")));
        SetText("RallyLimitValue", NumberFormat.Fraction(currentSum, total));
    }

    private void UpdatePublisherInfo()
    {
        string[] buttons = Publisher.IsEmpty ? ["SupportBtn"]
            : isPublisher ? ["DissolveRallyBtn"]
            : ["ChangeDefenseTeamBtn", joinMarchInfo != null ? "WithdrawSupportBtn" : "SupportBtn"];
        ActivateOnly("Btns", buttons);
        SetActive("SupplyBtn", GlobalManager.IS_NEW_MAP && World.CheckCanSupplayTroops(data).Count > 0);
    }

    private void ConfirmMarch(Action onConfirmed) => ConfirmAttack(
        WonderPosition, Wonders.TypeOf($"{wonderId}") < WonderType.CheckPoint ? MARCH_TP_DEF : MARCH_TP_ATK_PLAYER,
        WhileOpen(_ => onConfirmed()), CloseUI, $"{wonderId}");

    private UIEventCallback CreateMarchCallback(MARCH_TP type)
    {
        var target = WonderPosition;
        return formation => SendMarch(target, type, formation);
    }

    private void StartGarrison()
    {
        UISelectArmyToMarch.Show(MARCH_TP_DEF, WonderPosition, CreateMarchCallback(MARCH_TP_DEF));
        CloseUI();
    }

    private void ChangeTeam()
    {
        var send = CreateMarchCallback(MARCH_TP_DEF);
        UISelectArmyToMarch.Show(MARCH_TP_DEF, WonderPosition, formation =>
        {
            send(formation);
            CloseUI();
        });
    }

    private void Join()
    {
        var soldiersOnWay = World.GetTargetBuildingSupplyTroopsNums(k, Args.GetInt("x"), Args.GetInt("y"));
        if (Check(total - currentSum - soldiersOnWay >= 1, "impossible_rally_fulls"))
            ConfirmMarch(() =>
            {
                UISelectArmyToMarch.ShowSupport(WonderPosition, total - currentSum - soldiersOnWay,
                    CreateMarchCallback(MARCH_TP_HELP));
                CloseUI();
            });
    }

    private void Supply()
    {
        if (CheckCanMarch(WonderPosition, MARCH_TP_HELP, $"{wonderId}"))
            ConfirmWar(() => SendMoreSoldiers(
                data, WonderPosition, MARCH_TP_HELP, total, currentSum, CreateMarchCallback(MARCH_TP_HELP), wonderId));
    }

    private void Withdraw()
    {
        if (joinMarchInfo is { } ownMarch && XRallyInfoPanel.IsMarching(ownMarch))
            UIArmyMarchDetail.Show(ownMarch.GetString("marchId"));
        else
            World.ReqWonderBack(k, wonderId, Lord.uidk);
        CloseUI();
    }

    private void SendHome(string uid)
    {
        if (!CheckInOwnKingdom(WonderPosition))
            return;
        World.ReqWonderRepatriate(k, wonderId, uid);
        CloseUI();
    }
}
