using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// Base of the screens that show the troops in an alliance's building, and send more. They draw the server's view of
/// it.
/// </summary>
public abstract class SiteTroopsScreen : WorldScreen
{
    /// <summary>The building's view; null until the first has come.</summary>
    internal JsonTree? m_buildInfo { get; private set; }

    internal string m_union_building_id => Args.GetString("mapDetail.buildId", Args.GetString("union_building_id"));

    internal SiteRecord Site => SiteRecord.OfView(m_buildInfo ?? JsonTree.Empty, m_type);

    internal List<JsonTree> Members => XRallyInfoPanel.MembersOf(m_buildInfo ?? JsonTree.Empty);

    internal int currentSum => Members.Sum(member => member.GetInt("sum"));

    internal int SoldiersLimit => Row.GetInt("soldiers_limit");

    internal bool HasPublisher => m_buildInfo?.GetSubJsonTree("publisher") is { IsEmpty: false };

    internal bool isPublisher => m_buildInfo?.GetString("publisher.uid") == Lord.uidk;

    /// <summary>The player's entry among the participants.</summary>
    internal JsonTree? joinMarchInfo => Participants.Find(member => member.GetString("uid") == Lord.uidk);

    internal bool CanSupply => World.CheckCanSupplayTroops(m_buildInfo).Count > 0;

    protected MAP_TP m_type => (MAP_TP)Args.GetInt("type");

    protected JsonTree Row => ZubUnionController.GetUnionBuildingCfgById(m_union_building_id) ?? JsonTree.Empty;

    protected (int K, int X, int Y) Where => (Args.GetSubJsonTree("data") ?? Args).Place();

    private JsonTree Place => MapRecords.At(Where.K, Where.X, Where.Y);

    private List<JsonTree> Participants => m_buildInfo?.GetSubJsonTreeList("participant") ?? [];

    public void RefreshData() => World.REQ_GROUP_BUILD_VIEW(Where.K, Where.X, Where.Y);

    /// <summary>Follows the participants' marches as they are sped or arrive.</summary>
    [Callable]
    public void UpdateMarchInfo(List<JsonTree> marchInfos)
    {
        foreach (var march in marchInfos)
        {
            if (Participants.Find(member => member.GetString("marchId") == march.GetString("id")) is not { } member)
                continue;
            if ((MarchTo)march.GetInt("to") == MarchTo.MARCH_TO_STAY)
            {
                RefreshData();
                return;
            }
            if ((MarchTo)march.GetInt("to") != MarchTo.MARCH_TO_OUT
                || member.GetInt("endTime") == march.GetInt("endTime"))
                continue;
            (member["startTime"], member["endTime"]) = (march.GetInt("startTime"), march.GetInt("endTime"));
            DrawView();
        }
    }

    /// <summary>The row of a member, whom the publisher may send home.</summary>
    internal MemberRowOptions RowOf(JsonTree member, string arrivedKey) => new(
        arrivedKey,
        SendHome: !isPublisher || member.GetString("uid") == Lord.uidk ? null : () =>
        {
            if (!IsInOwnKingdom(Place))
                return;
            World.REQ_GROUP_BUILD_REPATRIATE(Where.K, Where.X, Where.Y, member.GetString("uid"));
            RefreshData();
        },
        Arrived: RefreshData, SpedUp: new XUIEventCallback(this, _ => RefreshData()));

    /// <summary>Begins the work, or joins it.</summary>
    internal void SendTroops()
    {
        var (type, role) = HasPublisher
            ? (MARCH_TP_GUILD_BUILD, MarchGroupBuildType.GROUP_BUILD_JOIN)
            : (MARCH_TP_BUILD_PUBLISH, MarchGroupBuildType.GROUP_BUILD_PUBLISH);
        var room = SoldiersLimit - currentSum - World.GetTargetBuildingSupplyTroopsNums(Where.K, Where.X, Where.Y);
        if (MaySend(type))
            UISelectArmyToMarch.ShowUnionBuild((int)type, SoldiersLimit, room, Place,
                SendAs(type, role, ClosesOnJoining), Site.Status);
    }

    internal void ChangeDefence()
    {
        if (MaySend(MARCH_TP_DEF))
            ShowConfirm(Text("Maincity_148"),
                () => UISelectArmyToMarch.Show(MARCH_TP_DEF, Place, SendAs(MARCH_TP_DEF, default, true)));
    }

    internal void SupplyTroops()
    {
        if (MaySend(MARCH_TP_GUILD_BUILD))
            SendSupply(
                m_buildInfo!, Place, MARCH_TP_GUILD_BUILD, SoldiersLimit, currentSum,
                SendAs(MARCH_TP_GUILD_BUILD, MarchGroupBuildType.GROUP_BUILD_JOIN, false));
    }

    internal void Dissolve()
    {
        if (!IsInOwnKingdom(Place))
            return;
        World.REQ_GROUP_BUILD_DISMISS(Where.K, Where.X, Where.Y);
        Leave();
    }

    /// <summary>A march that is still on its way is recalled like any other.</summary>
    internal void GoBack()
    {
        if (joinMarchInfo is { } own && XRallyInfoPanel.IsOnWay(own))
            UIArmyMarchDetail.Show(own.GetString("marchId"));
        else
            World.REQ_GROUP_BUILD_BACK(Where.K, Where.X, Where.Y);
        Leave();
    }

    protected virtual bool ClosesOnJoining => true;

    protected override void OnStart()
    {
        base.OnStart();
        Listen("OnRemoveGroup", Leave);
    }

    protected static void OpenFor(string screen, MAP_TP type, JsonTree? data, JsonTree? mapDetail)
    {
        if (data != null && data.ContainsKey("k") && data.ContainsKey("x") && data.ContainsKey("y"))
            Open(screen, "type", (int)type, "data", data, "mapDetail", mapDetail);
        else
            Log.Error($"error {screen} data {data?.ToString() ?? "null"}");
    }

    protected override void Draw()
    {
        m_buildInfo = null;
        SetActive("view", false);
        RefreshData();
    }

    /// <summary>Views of other buildings pass by.</summary>
    protected void Take(JsonTree? record)
    {
        if (record is null || record.Place() != Where)
            return;
        if (record.GetString("flagInfo.gid", Union.gid) != Union.gid)
        {
            // Others have taken it.
            Leave();
            return;
        }
        m_buildInfo = record;
        if (Site.Status == FlagState.FLAG_STATE_REMOVE)
        {
            // It is being pulled down, or gone: nobody is needed there any more.
            CloseUI();
            return;
        }
        SetActive("view", true);
        DrawView();
    }

    protected abstract void DrawView();

    /// <summary>The building's panel goes too: what it shows is no longer true.</summary>
    protected void Leave()
    {
        CloseUI();
        UIMgr.instance.CloseUI(UIUnionBuildingOperation.Screen);
    }

    private bool MaySend(MARCH_TP type) => IsInOwnKingdom(Place) && !Row.IsEmpty
        && Check(Site.Status != FlagState.FLAG_STATE_NORMAL, "noneed_reinforce")
        && World.CheckCanMarchTemple(Where.X, Where.Y, type, true);

    private UIEventCallback SendAs(MARCH_TP type, MarchGroupBuildType role, bool closes)
    {
        var (k, x, y) = Where;
        return formation =>
        {
            World.ReqMarchOut(k, x, y, type, "", formation, group_build_type: role);
            if (closes)
                Leave();
        };
    }
}
