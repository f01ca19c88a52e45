using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>
/// Base class of the screens that show the troops in an alliance building and let the player send more.
/// </summary>
public abstract class SiteTroopsScreen : WorldScreen
{
    /// <summary>The server's data about the building; null until it has arrived.</summary>
    internal JsonTree? m_buildInfo { get; private set; }

    internal string m_union_building_id => Args.GetString("mapDetail.buildId", Args.GetString("union_building_id"));

    internal SiteRecord Site => SiteRecord.FromBuildingData(m_buildInfo ?? JsonTree.Empty, m_type);

    internal List<JsonTree> Members => XRallyInfoPanel.GetMembers(m_buildInfo ?? JsonTree.Empty);

    internal int currentSum => Members.Sum(member => member.GetInt("sum"));

    internal int SoldiersLimit => Row.GetInt("soldiers_limit");

    /// <summary>
    /// Whether troops already work on the building or defend it. The "publisher" is the member who leads them.
    /// </summary>
    internal bool HasPublisher => m_buildInfo?.GetSubJsonTree("publisher") is { IsEmpty: false };

    internal bool isPublisher => m_buildInfo?.GetString("publisher.uid") == Lord.uidk;

    /// <summary>The player's own entry among the participants; null if he doesn't take part.</summary>
    internal JsonTree? joinMarchInfo => Participants.Find(member => member.GetString("uid") == Lord.uidk);

    internal bool CanSupply => World.CheckCanSupplayTroops(m_buildInfo).Count > 0;

    protected MAP_TP m_type => (MAP_TP)Args.GetInt("type");

    protected JsonTree Row => ZubUnionController.GetUnionBuildingCfgById(m_union_building_id) ?? JsonTree.Empty;

    protected (int K, int X, int Y) Location => (Args.GetSubJsonTree("data") ?? Args).GetPosition();

    private JsonTree BuildingPosition => MapRecords.CreatePosition(Location.K, Location.X, Location.Y);

    private List<JsonTree> Participants => m_buildInfo?.GetSubJsonTreeList("participant") ?? [];

    public void RefreshData() => World.REQ_GROUP_BUILD_VIEW(Location.K, Location.X, Location.Y);

    /// <summary>Updates the participants' marches when they have been sped up or have arrived.</summary>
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

    /// <summary>
    /// Returns the options for a member's row. The leader of the troops can send the other members home.
    /// </summary>
    internal MemberRowOptions CreateRowOptions(JsonTree member, string arrivedKey) => new(
        arrivedKey,
        SendHome: !isPublisher || member.GetString("uid") == Lord.uidk ? null : () =>
        {
            if (!CheckInOwnKingdom(BuildingPosition))
                return;
            World.REQ_GROUP_BUILD_REPATRIATE(Location.K, Location.X, Location.Y, member.GetString("uid"));
            RefreshData();
        },
        Arrived: RefreshData, SpedUp: new XUIEventCallback(this, _ => RefreshData()));

    /// <summary>
    /// Lets the player choose troops, which start the work on the building or join the members who have already
    /// started.
    /// </summary>
    internal void SendTroops()
    {
        var (type, role) = HasPublisher
            ? (MARCH_TP_GUILD_BUILD, MarchGroupBuildType.GROUP_BUILD_JOIN)
            : (MARCH_TP_BUILD_PUBLISH, MarchGroupBuildType.GROUP_BUILD_PUBLISH);
        var remainingCapacity =
            SoldiersLimit - currentSum - World.GetTargetBuildingSupplyTroopsNums(Location.K, Location.X, Location.Y);
        if (CanSend(type))
            UISelectArmyToMarch.ShowUnionBuild((int)type, SoldiersLimit, remainingCapacity, BuildingPosition,
                CreateMarchCallback(type, role, ClosesOnJoining), Site.Status);
    }

    internal void ChangeDefence()
    {
        if (CanSend(MARCH_TP_DEF))
            ShowConfirm(Text("Maincity_148"),
                () => UISelectArmyToMarch.Show(MARCH_TP_DEF, BuildingPosition,
                    CreateMarchCallback(MARCH_TP_DEF, default, true)));
    }

    internal void SupplyTroops()
    {
        if (CanSend(MARCH_TP_GUILD_BUILD))
            SendMoreSoldiers(
                m_buildInfo!, BuildingPosition, MARCH_TP_GUILD_BUILD, SoldiersLimit, currentSum,
                CreateMarchCallback(MARCH_TP_GUILD_BUILD, MarchGroupBuildType.GROUP_BUILD_JOIN, false));
    }

    internal void DismissTroops()
    {
        if (!CheckInOwnKingdom(BuildingPosition))
            return;
        World.REQ_GROUP_BUILD_DISMISS(Location.K, Location.X, Location.Y);
        CloseWithPanel();
    }

    /// <summary>
    /// Recalls the player's troops. If they are still on the way, the details of their march are opened instead.
    /// </summary>
    internal void RecallTroops()
    {
        if (joinMarchInfo is { } ownMarch && XRallyInfoPanel.IsMarching(ownMarch))
            UIArmyMarchDetail.Show(ownMarch.GetString("marchId"));
        else
            World.REQ_GROUP_BUILD_BACK(Location.K, Location.X, Location.Y);
        CloseWithPanel();
    }

    /// <summary>Whether the screen closes after the player has sent troops with <see cref="SendTroops"/>.</summary>
    protected virtual bool ClosesOnJoining => true;

    protected override void OnStart()
    {
        base.OnStart();
        Listen("OnRemoveGroup", CloseWithPanel);
        OnResync(RefreshData);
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

    /// <summary>
    /// Shows the given data if it is about this building. Closes the screen if the building has been captured or
    /// demolished.
    /// </summary>
    protected void ShowBuilding(JsonTree? record)
    {
        if (record is null || record.GetPosition() != Location)
            return;
        if (record.GetString("flagInfo.gid", Union.gid) != Union.gid)
        {
            // Also closes the map panel, because another alliance has captured the building.
            CloseWithPanel();
            return;
        }
        m_buildInfo = record;
        if (Site.Status == FlagState.FLAG_STATE_REMOVE)
        {
            // A building that is being demolished or no longer exists needs no troops.
            CloseUI();
            return;
        }
        SetActive("view", true);
        DrawView();
    }

    protected abstract void DrawView();

    /// <summary>Closes this screen and the building's panel on the map, which is now out of date.</summary>
    protected void CloseWithPanel()
    {
        CloseUI();
        UIMgr.instance.CloseUI(UIUnionBuildingOperation.Screen);
    }

    private bool CanSend(MARCH_TP type) => CheckInOwnKingdom(BuildingPosition) && !Row.IsEmpty
        && Check(Site.Status != FlagState.FLAG_STATE_NORMAL, "noneed_reinforce")
        && World.CheckCanMarchTemple(Location.X, Location.Y, type, true);

    private UIEventCallback CreateMarchCallback(MARCH_TP type, MarchGroupBuildType role, bool closesScreen)
    {
        var (k, x, y) = Location;
        return formation =>
        {
            World.ReqMarchOut(k, x, y, type, "", formation, group_build_type: role);
            if (closesScreen)
                CloseWithPanel();
        };
    }
}
