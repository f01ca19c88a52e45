namespace Movra.Game;

// Wonders and their garrisons.
public partial class WorldController
{
    /// <summary>
    /// The results of <see cref="BridgeSemiState"/> for a half-open bridge, which only one kingdom can use.
    /// </summary>
    public const int OwnBridge = 1, ForeignBridge = 2;

    public static void GetWonderView(int k, int wonderId, UIEventCallback? cb, bool showLoading = true) =>
        Request("WorldwarAction.wonderView", CreateWonderForm(k, wonderId), cb, showLoading);

    public static void GetWonderKingsView(int k, UIEventCallback? cb) =>
        Request("WorldwarAction.getHistoryKing", JsonTree.Create("k", k), cb);

    public void ReqWonderView(int k, int wonderId) => Send(ZubMsgNo.REQ_WONDER_VIEW, CreateWonderForm(k, wonderId));

    public void ReqWonderDismiss(int k, int wonderId) =>
        Send(ZubMsgNo.REQ_WONDER_DISMISS, CreateWonderForm(k, wonderId));

    public void ReqWonderRepatriate(int k, int wonderId, string uid) =>
        Send(ZubMsgNo.REQ_WONDER_REPATRIATE, CreateWonderForm(k, wonderId, "uid", uid));

    public void ReqWonderBack(int k, int wonderId, string uid) =>
        Send(ZubMsgNo.REQ_WONDER_BACK, CreateWonderForm(k, wonderId, "uid", uid));

    public void ReqWonderChangeDef(int k, string wonderId) =>
        Send(ZubMsgNo.REQ_WONDER_CHANGE_DEF, JsonTree.Create("k", k, "wonderId", wonderId));

    public int GetBridgeSemiOpenStateEndTime(string wonderId) =>
        ConfigManager.GetConfig("ancient_wonder_coordinate", wonderId) is { } row
            ? GetAncientEndTime() - row.GetInt("semi_open")
            : 0;

    /// <summary>
    /// Returns <see cref="OwnBridge"/> or <see cref="ForeignBridge"/> for a half-open bridge in the ancient realm,
    /// depending on which kingdom can use it. Returns 0 for any other wonder.
    /// </summary>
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

    private static JsonTree CreateWonderForm(int k, int wonderId, params ReadOnlySpan<object?> extraFields) =>
        JsonTree.Create(["k", k, "wonderId", wonderId, .. extraFields]);

    private static void OnWonderView(XEvent e) =>
        Screens.OnEvent(UIWonderGarrison.Screen, nameof(UIWonderGarrison.UpdateUI), e.ps);
}
