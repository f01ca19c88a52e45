namespace Movra.Game;

// Wonders and their garrisons.
public partial class WorldController
{
    /// <summary>Answers of <see cref="BridgeSemiState"/> for a bridge that is still one kingdom's own.</summary>
    public const int OwnBridge = 1, ForeignBridge = 2;

    public static void GetWonderView(int k, int wonderId, UIEventCallback? cb, bool showLoading = true) =>
        Request("WorldwarAction.wonderView", WonderKey(k, wonderId), cb, showLoading);

    public static void GetWonderKingsView(int k, UIEventCallback? cb) =>
        Request("WorldwarAction.getHistoryKing", JsonTree.Create("k", k), cb);

    public void ReqWonderView(int k, int wonderId) => Send(ZubMsgNo.REQ_WONDER_VIEW, WonderKey(k, wonderId));

    public void ReqWonderDismiss(int k, int wonderId) => Send(ZubMsgNo.REQ_WONDER_DISMISS, WonderKey(k, wonderId));

    public void ReqWonderRepatriate(int k, int wonderId, string uid) =>
        Send(ZubMsgNo.REQ_WONDER_REPATRIATE, WonderKey(k, wonderId, "uid", uid));

    public void ReqWonderBack(int k, int wonderId, string uid) =>
        Send(ZubMsgNo.REQ_WONDER_BACK, WonderKey(k, wonderId, "uid", uid));

    public void ReqWonderChangeDef(int k, string wonderId) =>
        Send(ZubMsgNo.REQ_WONDER_CHANGE_DEF, JsonTree.Create("k", k, "wonderId", wonderId));

    public int GetBridgeSemiOpenStateEndTime(string wonderId) =>
        ConfigManager.GetConfig("ancient_wonder_coordinate", wonderId) is { } row
            ? GetAncientEndTime() - row.GetInt("semi_open")
            : 0;

    /// <summary>0 for anything but a bridge of the ancient realm that is half open.</summary>
    public int BridgeSemiState(string wonderId)
    {
        var row = ConfigManager.Row("ancient_wonder_coordinate", wonderId);
        var kingdoms = Store.GetSubJsonTree("ancientView").SubTree("kids");
        var area = row.GetInt("belong_birth_area");
        if (!GlobalManager.IS_ANCIENT || !IsCheckPoint(row) || area <= 0
            || GetBridgeSemiOpenStateEndTime(wonderId) < Now
            || kingdoms.Keys.FirstOrDefault(kingdom => kingdoms.GetInt(kingdom) == area) is not { } owner)
            return 0;
        return owner == $"{GetSourceKidInAncient()}" ? OwnBridge : ForeignBridge;
    }

    private static JsonTree WonderKey(int k, int wonderId, params ReadOnlySpan<object?> more) =>
        JsonTree.Create(["k", k, "wonderId", wonderId, .. more]);

    private static void OnWonderView(XEvent e) =>
        Screens.OnEvent(UIWonderGarrison.Screen, nameof(UIWonderGarrison.UpdateUI), e.ps);
}
