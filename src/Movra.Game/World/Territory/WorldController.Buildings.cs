/*
 * Sends the orders for alliance buildings and keeps the details that the server returns. A view
 * reply stores a whole record in union_building_info, while later sync and march messages only
 * change a record that is already there. Each of these paths ends by passing the record to the
 * building and garrison screens, so they show the same data as the store.
 */
namespace Movra.Game;

// Alliance buildings and the troops in them.
public partial class WorldController
{
    /// <summary>
    /// The details last received for each alliance building. The keys come from <see cref="GetUnionBuildingDataKey"/>.
    /// </summary>
    public JsonTree union_building_info { get; } = [];

    /// <summary>
    /// The separators keep positions apart that would otherwise run together: (1, 12, 3) gives
    /// "1_12_3" and (11, 2, 3) gives "11_2_3". GetPosKey uses commas, so its keys don't fit
    /// union_building_info.
    /// </summary>
    public static string GetUnionBuildingDataKey(int k, int x, int y) => $"{k}_{x}_{y}";

    /// <summary>
    /// Counts the publisher together with the participants: 200 soldiers from the publisher and 100
    /// and 50 from two participants give 350. An empty entry stands in for a missing publisher.
    /// </summary>
    public static int GetPublisherParticipantSoliderCount(JsonTree? info) => info is null ? 0
        : info.GetSubJsonTreeList("participant").Append(info.GetSubJsonTree("publisher") ?? JsonTree.Empty)
            .Sum(CountSoldiers);

    public static void REQ_Union_Res(UIEventCallback? cb) => Request("GroupAction.getWarehouseRes", [], cb);

    public static void CleanAllBuild() => Request("GroupAction.delAllGroupBuild", [], null);

    public void REQ_GROUP_BUILD_VIEW(int k, int x, int y) => SendAt(ZubMsgNo.REQ_GROUP_BUILD_VIEW, k, x, y);

    public void REQ_GROUP_BUILD_REPATRIATE(int k, int x, int y, string uid) =>
        SendAt(ZubMsgNo.REQ_GROUP_BUILD_REPATRIATE, k, x, y, "uid", uid);

    public void REQ_GROUP_BUILD_DISMISS(int k, int x, int y) => SendAt(ZubMsgNo.REQ_GROUP_BUILD_DISMISS, k, x, y);

    public void REQ_GROUP_BUILD_REMOVE(int k, int x, int y) => SendAt(ZubMsgNo.REQ_GROUP_BUILD_REMOVE, k, x, y);

    public void REQ_GROUP_BUILD_BACK(int k, int x, int y) => SendAt(ZubMsgNo.REQ_GROUP_BUILD_BACK, k, x, y);

    public void REQ_GROUP_BUILD_ADD_HP(int k, int x, int y, string itemId, int num, CsCallbackFunc? cb)
    {
        var order = JsonTree.Create("k", k, "x", x, "y", y, "itemId", itemId, "num", num);
        // The callback waits for a status message, so it is registered only if SendOrder returns
        // true; otherwise it would wait for the answer to an order that was never sent.
        if (Socket.SendOrder(ZubMsgNo.REQ_GROUP_BUILD_ADD_HP, order) && cb is not null)
            Object.Need<ZubMsgDispatch>().RegisterHandlerOnce(ZubMsgNo.ACK_GROUP_BUILD_STATUS_INFO, this, cb);
    }

    public void ReqGroupBuildQuick(int k, int x, int y, string itemId) =>
        Socket.SendOrder(ZubMsgNo.REQ_GROUP_BUILD_QUICK, JsonTree.Create("k", k, "x", x, "y", y, "itemId", itemId));

    public void ReqGroupBuildBurnQuick(int k, int x, int y, string itemId) =>
        Socket.SendOrder(
            ZubMsgNo.REQ_GROUP_BUILD_BURN_QUICK, JsonTree.Create("k", k, "x", x, "y", y, "itemId", itemId));

    /// <summary>Demolishes an alliance building after the player has confirmed.</summary>
    public void DestoryUnionBuilding(int k, int x, int y) => Screens.ShowMessageBox(
        Localization.Get("clanBuild_tips_4"), MessageBoxMode.CUSTOM_CLOSE, ["word_ok", "word_cancel"],
        ["btn_chengse", "btn_lvse"], answer =>
        {
            if (answer.GetInt("btnIndex") == 1)
                REQ_GROUP_BUILD_REMOVE(k, x, y);
        }, "word_prompt");

    /// <summary>
    /// Returns how many soldiers a member has sent. The server sends a count for each kind of soldier, either as a
    /// plain number or as an entry with the number in "v".
    /// </summary>
    private static int CountSoldiers(JsonTree member) => member.GetSubJsonTree("soldier") is { } soldiers
        ? soldiers.Keys.Sum(key => soldiers.GetSubJsonTree(key)?.GetInt("v") ?? soldiers.GetInt(key))
        : member.GetSubJsonTreeList("soldier").Sum(entry => entry.GetInt("v"));

    private static string BuildingKeyOf(JsonTree message) =>
        GetUnionBuildingDataKey(message.GetInt("k"), message.GetInt("x"), message.GetInt("y"));

    private static void UpdateBuildingScreens(JsonTree record)
    {
        Screens.OnEvent(UIUnionBuildingBuild.Screen, nameof(UIUnionBuildingBuild.RefershData), record);
        Screens.OnEvent(UIUnionBuildGarrison.Screen, nameof(UIUnionBuildGarrison.UpdateUI), record);
    }

    /// <summary>
    /// The extra fields are names and values in turn, such as "uid", uid, and follow the position
    /// in the same flat list, so they must come in pairs.
    /// </summary>
    private void SendAt(short message, int k, int x, int y, params ReadOnlySpan<object?> extraFields) =>
        Send(message, JsonTree.Create(["k", k, "x", x, "y", y, .. extraFields]));

    /// <summary>
    /// Replaces the stored record before any screen is told, then reuses the status handler so that
    /// the fortress details are refreshed from the same reply.
    /// </summary>
    private void OnACK_GROUP_BUILD_VIEW(XEvent e)
    {
        union_building_info[BuildingKeyOf(e.ps)] = e.ps;
        UpdateBuildingScreens(e.ps);
        OnACK_GROUP_BUILD_STATUS_INFO(e);
    }

    private void OnACK_GROUP_BUILD_STATUS_INFO(XEvent e) =>
        Screens.OnEvent("UnionFortressDetailUI", "UpdateView", e.ps);

    /// <summary>
    /// The participants in the message are added to the stored ones and don't replace them: two
    /// stored and one sent make three.
    /// </summary>
    private void OnACK_GROUP_BUILD_DATA_SYNC(XEvent e) =>
        UpdateBuildingRecord(e.ps, members => members.AddRange(e.ps.GetSubJsonTreeList("participant")));

    private void OnACK_GROUP_BUILD_DEL_MARCH(XEvent e) => UpdateBuildingRecord(e.ps, members =>
    {
        // Removes one entry at most, the last with this uid, so a member listed twice stays listed
        // once. FindLastIndex returns -1 if there is no match, and the list then stays as it is.
        if (members.FindLastIndex(member => member.GetString("uid") == e.ps.GetString("uid")) is >= 0 and var index)
            members.RemoveAt(index);
    });

    private void UpdateBuildingRecord(JsonTree message, Action<List<JsonTree>> changeMembers)
    {
        // Without an earlier view reply there is no record to change, so the message is dropped
        // and no screen is updated.
        if (union_building_info.GetSubJsonTree(BuildingKeyOf(message)) is not { } record)
            return;
        // The change is made to a new list, which must be written back to the record to take
        // effect.
        List<JsonTree> members = [.. record.GetSubJsonTreeList("participant")];
        changeMembers(members);
        record.SetSubJsonTreeList("participant", members);
        // A section that is absent or empty in the message keeps its stored value; any other
        // replaces the stored section as a whole, without merging fields.
        foreach (var section in (string[])["flagInfo", "groupResourceInfo"])
            if (message.GetSubJsonTree(section) is { IsEmpty: false } update)
                record[section] = update;
        UpdateBuildingScreens(record);
    }
}
