namespace Movra.Game;

/// <summary>
/// The client's model of the world map. It sends all requests about the map, and notifies screens of changes.
/// </summary>
public partial class WorldController : XActorBehaviour
{
    /// <summary>
    /// From kingdom <see cref="WonderHideSever"/> on, small wonders are hidden until <see cref="WonderHideDay"/> days
    /// before they open.
    /// </summary>
    public const int WonderHideSever = 58, WonderHideDay = 10;

    // Properties that identify the player. Pushes from the server can't change them.
    private static readonly string[] s_identity = ["id", "uid", "uidk", "token", "lord.uid", "lord.uidk"];

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private static UIMgr Screens => UIMgr.instance;

    private PropController Store => Object.GetPropController();

    private ZubPropController PlayerInfo => Object.GetZubPropController();

    private ZubSocketController Socket => Object.Need<ZubSocketController>();

    public void SetPersonalSignature(string content, UIEventCallback? cb) =>
        Request("LordAction.setSignature", JsonTree.Create("content", content), cb);

    /// <summary>Returns a temple's buff by its id, from the first group that contains it; null if none does.</summary>
    public static JsonTree? GetTempleBuff(JsonTree? temple_buff, string id) =>
        temple_buff.Rows().Select(group => group.Row.GetSubJsonTree(id)).FirstOrDefault(found => found is not null);

    protected override void OnStart()
    {
        base.OnStart();
        RegisterHandler(ZubMsgNo.ACK_MAP_GRID_LIST, OnGetMapGridList);
        RegisterHandler((short)Shell.Pb3.Proto.Types.No.AckMapGridListNew, OnGetMapGridListNew);
        RegisterHandler(ZubMsgNo.ACK_MAP_GRID_DETAIL, OnGetMapGridDetail);
        RegisterHandler(ZubMsgNo.ACK_MAP_MARCH_LIST, OnGetMapMarchList);
        RegisterHandler(ZubMsgNo.ACK_MAP_MARCH_SYNC, OnSyncMarchList);
        RegisterHandler(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, OnSyncMapCellInfo);
        RegisterHandler(ZubMsgNo.ACK_MARCH_QUEUE_LIST, OnGetMarchQueueList);
        RegisterHandler(ZubMsgNo.ACK_MARCH_QUEUE_INFO, OnGetMarchQueueInfo);
        RegisterHandler(ZubMsgNo.ACK_NOTICE_KV, OnAckNoticeKV);
        RegisterHandler(ZubMsgNo.ACK_UPDATE_USER_INFO, OnUpdateUserInfo);
        RegisterHandler(ZubMsgNo.ACK_SYNC_ACTION_POWER, OnUpdateActionPower);
        RegisterHandler(ZubMsgNo.ACK_BUFF, OnBuff);
        RegisterHandler(ZubMsgNo.ACK_MOVE_CITY_POS, OnCastleMoved);
        // Handlers run in the reverse order of their registration, so this one runs before the castle is moved.
        RegisterHandler(ZubMsgNo.ACK_MOVE_CITY_POS, InvokeMoveCallback);
        RegisterHandler(ZubMsgNo.ACK_MOVE_IN_ANCIENT, OnACK_MOVE_IN_ANCIENT);
        RegisterHandler(ZubMsgNo.ACK_NPC_DATA_SYNC, OnMonsterSync);
        RegisterHandler(ZubMsgNo.ACK_MAP_BATTLE, OnACK_MAP_BATTLE);
        RegisterHandler(ZubMsgNo.ACK_FILL_SOLDIER, OnACK_FILL_SOLDIER);
        RegisterHandler(ZubMsgNo.ACK_GROUP_BUILD_VIEW, OnACK_GROUP_BUILD_VIEW);
        RegisterHandler(ZubMsgNo.ACK_GROUP_BUILD_DEL_MARCH, OnACK_GROUP_BUILD_DEL_MARCH);
        RegisterHandler(ZubMsgNo.ACK_GROUP_BUILD_STATUS_INFO, OnACK_GROUP_BUILD_STATUS_INFO);
        RegisterHandler(ZubMsgNo.ACK_GROUP_BUILD_DATA_SYNC, OnACK_GROUP_BUILD_DATA_SYNC);
        RegisterHandler(ZubMsgNo.ACK_GROUP_BUILD_SUCCESS, OnACK_GROUP_BUILD_SUCCESS);
        Store.SetPropertyChangeEventListenerNextFrameOnce("ancientView.honorView", nameof(UpdateAncientRed), this,
            _ => UpdateAncientRed());
        RegisterRallyHandlers();
        RegisterHandler(ZubMsgNo.ACK_WONDER_VIEW, OnWonderView);
        Socket.SetConnectionListener(this, OnConnected);
        Object.GetEventController().SetEventListener(ZubPropController.Resynced, this, OnResynced);
        m_castleKingdom = PlayerInfo.k_lord;
        Store.SetPropertyChangeEventListenerNextFrameOnce("lord", nameof(m_castleKingdom), this,
            _ => m_castleKingdom = PlayerInfo.k_lord);
        StartSmartUpdate();
    }

    private static void Request(string action, JsonTree form, UIEventCallback? cb, bool showLoading = true) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) => cb?.Invoke(reply), showLoading);

    private static void NotifyMap(string name, object? argument = null) =>
        Screens.OnEvent(UIWorldMap.Screen, name, argument);

    private void RegisterHandler(short message, CsCallbackFunc handler) =>
        Object.Need<ZubMsgDispatch>().RegisterHandler(message, this, handler);

    /// <summary>
    /// Sends a message. The callback receives the next message with the number <paramref name="replyNumber"/>.
    /// </summary>
    private void Send(short message, JsonTree body, short replyNumber = 0, CsCallbackFunc? cb = null)
    {
        if (cb is null)
            Socket.SendMsg(message, body);
        else
            Socket.SendMsg(message, body, replyNumber, this, cb);
    }

    /// <summary>
    /// Whether a message is about another kingdom than the one the player looks at, for example because it arrived
    /// late.
    /// </summary>
    private bool IsOtherKingdom(int k, short message)
    {
        if (k != PlayerInfo.k)
            Log.Warning($"数据包k与当前k不同，丢弃 {message} {k} , {PlayerInfo.k}");
        return k != PlayerInfo.k;
    }

    /// <summary>
    /// Called when the client has connected. After a reconnection, requests marches, rallies, allied troops and the
    /// visible map again, because updates may have been lost. Reinforcements on their way can't be requested, so their
    /// lists are cleared: troops that have arrived meanwhile would be counted twice.
    /// </summary>
    private void OnConnected(XEvent e)
    {
        if (!e.ps.GetBool("isReconnect"))
            return;
        ReqMarchQueueData();
        m_supply_soldiers.Clear();
        SendMsgMassGroupReq();
        ReqEmbassyHelp();
        if (Screens.IsUIActive(UIWorldMap.Screen))
            ReqLastMapGridData();
    }

    private void OnResynced(XEvent e)
    {
        SetActionPower(e.ps.GetInt("a_power"), e.ps.GetInt("a_power_t"));
        if (e.ps.GetPosition() != (m_castleKingdom, PlayerInfo.x, PlayerInfo.y))
            MoveCastle(e.ps, m_castleKingdom);
    }

    private void OnBuff(XEvent e)
    {
        var changes = new JsonTree { ["time_buff.10_shield"] = e.ps };
        foreach (var key in Store.GetSubJsonTree("mainCityBuff.buff_info")?.Keys ?? [])
            if (key.StartsWith("SHIELD", StringComparison.Ordinal))
                changes["mainCityBuff.buff_info." + key] = e.ps.Clone();
        Store.UpdatePropertySet(changes);
    }

    private void OnAckNoticeKV(XEvent e)
    {
        foreach (var entry in e.ps.GetSubJsonTreeList("kv"))
        {
            var (path, value) = (entry.GetString("k"), entry.GetString("v"));
            var isAllowed = !path.Split('.').Contains("")
                && !s_identity.Any(identityPath => identityPath == path || path.StartsWith(identityPath + '.'));
            if (isAllowed && value.AsSpan().TrimStart() is ['{' or '[', ..]
                && JsonTree.ParseReceived(value) is { } tree)
                Store.UpdatePropertySet(new JsonTree { [path] = tree });
            else if (isAllowed && Store.m_jsonTree.ContainsKey(path))
                Store.m_jsonTree[path] = value;
            else
                GlobalManager.LogException(new InvalidDataException("OnAckNoticeKV2"),
                    JsonTree.Create("OnAckNoticeKV", 2, "k", path));
            if (path is not ("ancientView" or "ancientView.eventsView"))
                continue;
            UpdateBigEventEndTime();
            UpdateAncientRed();
        }
    }
}
