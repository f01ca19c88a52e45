using static Movra.Game.MARCH_TP;

namespace Movra.Game;

// Sending marches and calling them home.
public partial class WorldController
{
    /// <summary>
    /// Sends a march. If the march would end the player's state of peace, he has to confirm first; a transport to a
    /// castle is refused instead.
    /// </summary>
    /// <param name="massID">The id of the rally that the march joins.</param>
    /// <param name="atkNum">How often the march attacks a monster; -1 for other marches.</param>
    /// <param name="lastTime">How long a rally waits for other players to join.</param>
    /// <param name="cb">Called once, after the next change to one of the player's marches.</param>
    public void ReqMarchOut(
        int k, int x, int y, MARCH_TP tp, string? massID, JsonTree? formation, List<JsonTree>? resources = null,
        int atkNum = -1, int lastTime = 0, bool onTime = false, UIEventCallback? cb = null,
        MarchGroupBuildType group_build_type = default)
    {
        if (!CheckIsSameKingdom(k, true))
            return;
        var target = GetMapGridData(k, x, y) ?? JsonTree.Empty;
        if (!string.IsNullOrEmpty(massID) || !Object.GetZubBuffController().IsPeaceState() || !BreaksPeace(target, tp))
            SendMarch(group_build_type);
        else if (tp == MARCH_TP_TRANSPORT && target.CellType() == MAP_TP.CITY)
            Screens.ShowMessage("msg_transport_rule");
        else
            Screens.ShowOKCancelMessageBox(Localization.Get("notice_paix_limite_02"),
                () => SendMarch(target.CellType() is MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG
                    ? group_build_type : default),
                null);

        void SendMarch(MarchGroupBuildType role) =>
            DoReqMarchOut(k, x, y, tp, massID, formation, resources, atkNum, lastTime, onTime, cb, role,
                formation?.GetString("emoji"));
    }

    public void DoReqMarchOut(
        int k, int x, int y, MARCH_TP tp, string? massID, JsonTree? formation, List<JsonTree>? resources, int atkNum,
        int lastTime, bool onTime, UIEventCallback? cb, MarchGroupBuildType group_build_type, string? emoji)
    {
        var body = JsonTree.Create("k", k, "x", x, "y", y, "tp", (int)tp);
        Add(!string.IsNullOrEmpty(massID), "massId", massID);
        body["formation"] = formation;
        if (resources is not null)
            body.SetSubJsonTreeList("resources", resources);
        Add(atkNum != -1, "atkNum", atkNum);
        Add(lastTime != 0, "lastTime", lastTime);
        Add(onTime, "onTime", 1);
        Add(group_build_type != default, "isPublishBuild", (int)group_build_type);
        Add(!string.IsNullOrEmpty(emoji), "emoji", emoji);
        Send(ZubMsgNo.REQ_MARCH_OUT, body, ZubMsgNo.ACK_MARCH_QUEUE_INFO, cb is null ? null : _ => cb(JsonTree.Empty));
        Socket.NotifyIfQueued();
        Screens.PlaySound("sound/GO_jd", "Voice_Sound2");

        void Add(bool isGiven, string key, object? value)
        {
            if (isGiven)
                body[key] = value;
        }
    }

    public bool CheckIsSameKingdom(JsonTree pos, bool needTip) => CheckIsSameKingdom(pos.GetInt("k"), needTip);

    public bool CheckIsSameKingdom(int k, bool needTip) =>
        Check(k == PlayerInfo.k_lord ? null : "Maincity_305", needTip);

    /// <summary>
    /// Returns whether a march can reach its target. The temple islands of the ancient realm have no roads to other
    /// islands, and only their temples can be attacked.
    /// </summary>
    public bool CheckCanMarchTemple(int x, int y, MARCH_TP marchTp, bool showTips, string? wonderId = null)
    {
        if (!GlobalManager.IS_ANCIENT)
            return true;
        var map = MapMgr.instance;
        var (fromTemple, toTemple) =
            (map.InMiracleIslandsArea(PlayerInfo.x, PlayerInfo.y), map.InMiracleIslandsArea(x, y));
        var isSameIsland = map.GetIslandId(PlayerInfo.x, PlayerInfo.y) == map.GetIslandId(x, y);
        var isAttack = marchTp is MARCH_TP_SCOUT or MARCH_TP_ATK_PLAYER or MARCH_TP_MASS_PUBLISH;
        if (string.IsNullOrEmpty(wonderId))
            return Check(
                !fromTemple && !toTemple
                    ? null
                    : !isSameIsland ? "msg_road_blocked" : isAttack ? "msg_ban_attack" : null, showTips);
        if (GetWonderCfg(wonderId) is not { } wonder)
            return false;
        if (wonder.GetInt("type") != (int)WonderType.Temple)
            return Check(fromTemple ? "msg_road_blocked" : null, showTips);
        var isArmed = isAttack || marchTp is MARCH_TP_HELP or MARCH_TP_MASS_JOIN or MARCH_TP_DEF;
        return Check(isArmed && toTemple && !isSameIsland ? "msg_temple_tips2" : null, showTips);
    }

    public void ReqMarchBackOccupy(int k, int x, int y) => SendAt(ZubMsgNo.REQ_MARCH_BACK_OCCUPY, k, x, y);

    public void ReqMarchBackCollet(int k, int x, int y) => SendAt(ZubMsgNo.REQ_MARCH_BACK_COLLECT, k, x, y);

    public void ReqMarchBackHelp(int k, int x, int y) => SendAt(ZubMsgNo.REQ_MARCH_BACK_HELP, k, x, y);

    public void ReqMarchBackGarrison(int k, int x, int y) => SendAt(ZubMsgNo.REQ_MARCH_BACK_GARRISON, k, x, y);

    /// <summary>Speeds up a march with an item.</summary>
    /// <param name="msgNo">The number of the message that calls the callback; below 1 for none.</param>
    public void ReqMarchQuick(string marchId, string itemId, string? massId, int msgNo, XUIEventCallback? cb)
    {
        var body = JsonTree.Create("mId", marchId, "itemId", itemId);
        if (!string.IsNullOrEmpty(massId))
            body["massId"] = massId;
        TryPayByHallow(body, itemId);
        if (Socket.SendOrder(ZubMsgNo.REQ_MARCH_QUICK, body) && msgNo > 0 && cb is not null)
            Object.Need<ZubMsgDispatch>().RegisterHandlerOnce((short)msgNo, this, e => cb.Callback(e.ps));
    }

    /// <summary>Calls a march back with an item.</summary>
    public void ReqMarchRecall(string marchId, string itemId) =>
        Socket.SendOrder(ZubMsgNo.REQ_MARCH_RECALL, JsonTree.Create("mId", marchId, "itemId", itemId));

    public void RequestSetMarchEmoji(string marchId, string id)
    {
        Send(ZubMsgNo.ReqMarchSetEmoji, JsonTree.Create("marchId", marchId, "id", id));
        Screens.ShowMessage("emoji_succes");
    }

    private static bool Check(string? messageKey, bool showMessage)
    {
        if (messageKey is not null && showMessage)
            Screens.ShowMessage(messageKey);
        return messageKey is null;
    }

    private bool BreaksPeace(JsonTree target, MARCH_TP tp) => target.CellType() switch
    {
        MAP_TP.CITY => target.GetInt("info.peace") == 0,
        MAP_TP.HOLD or MAP_TP.WONDER => true,
        MAP_TP.RES => tp is not (MARCH_TP_GUILD_BUILD or MARCH_TP_BUILD_PUBLISH)
            && target.GetString("info.buildId") == "" && target.GetString("uid") != "",
        MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG => tp is >= MARCH_TP_SCOUT and <= MARCH_TP_MASS_JOIN
            || (tp == MARCH_TP_DEF && target.GetString("createGid") != PlayerInfo.gid),
        // The castle of an ally can be outside the known part of the map.
        MAP_TP.NULL => tp is MARCH_TP_HELP or MARCH_TP_GARRISON,
        _ => false,
    };

    /// <summary>
    /// Adds the worn hallow to a request if its free effect replaces the item. Returns false if it doesn't.
    /// </summary>
    private bool TryPayByHallow(JsonTree body, string itemId)
    {
        var hallow = Object.FindHallowrController()?.CheckCanUseHallowFreeSpectialEffect();
        if (hallow is null || HallowController.GetHallowSpecialEffectItemId(hallow) != itemId)
            return false;
        body["hallowId"] = hallow;
        return true;
    }
}
