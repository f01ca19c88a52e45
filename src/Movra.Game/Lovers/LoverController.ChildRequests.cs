namespace Movra.Game;

// Requests about children and their marriages.
public partial class LoverController
{
    private const string BlessingScreen = "ChildWeddingBlessingUI";

    private static readonly string[] s_announcedKeys =
        ["OffspringId", "OffspringType", "OffspringName", "Qual", "o_s", "o_p", "Level", "Gender"];

    public void RequestGiveChildName(string id, string cname, UIEventCallback? cb) =>
        RequestChange("OffspringAction.Naming", JsonTree.Create("OffspringId", id, "OffspringName", cname), cb);

    /// <summary>Buys a bed for another child.</summary>
    public void RequestAddChildNum() => RequestChange("OffspringAction.addBedNum", []);

    /// <summary>Teaches a child one lesson.</summary>
    public void RequestCulture(string id) => RequestChange("OffspringAction.Train", CreateChildForm(id));

    /// <summary>Uses up the remaining lessons of several children.</summary>
    /// <param name="type">The children to teach: 1 for those who aren't knights, 2 for single knights, 3 for married
    /// knights.</param>
    public void RequestCultureAll(int type) => RequestChange("OffspringAction.TrainAll", JsonTree.Create("type", type));

    /// <summary>Uses items that give a child more lessons.</summary>
    public void RequestRestore(string id, int num) =>
        RequestChange("OffspringAction.RecoverNum", JsonTree.Create("OffspringId", id, "item_num", num));

    /// <summary>Uses one item for each child to give it more lessons.</summary>
    /// <param name="children">The children's ids as a JSON array.</param>
    public void RequestRestoreAll(string children) =>
        RequestChange("OffspringAction.RecoverAll", JsonTree.Create("children", children));

    public void requestKnighted(string id, UIEventCallback cb) =>
        RequestChange("OffspringAction.Seal", CreateChildForm(id), _ => cb(JsonTree.Create("id", id)));

    /// <summary>
    /// Proposes a marriage to the knights of all other lords. If the request succeeds, also posts the proposal in the
    /// world chat.
    /// </summary>
    public void RequestWholePropose(string id, string itemId) =>
        RequestChange("OffspringAction.WholePropose", JsonTree.Create("OffspringId", id, "itemType", itemId), _ =>
        {
            var child = Child(id);
            var card = JsonTree.Create("chatType", ChatController.Propose);
            foreach (var key in s_announcedKeys)
                card[key] = child.GetString(key);
            var text = $"[{Localization.Get(child.GetString("OffspringType"))}]{Localization.Get("marry_Unite_Ask")}";
            Object.GetChatController().SendChat(ChatController.WorldChannel, text, card.ToString());
        });

    public void RequestProposeCancel(string id) => RequestChange("OffspringAction.ProposeCancel", CreateChildForm(id));

    public void RequestPropose(string childId, string uid, string itemId) => RequestChange(
        "OffspringAction.Propose", JsonTree.Create("OffspringId", childId, "fuidk", uid, "itemType", itemId),
        static _ => ShowMessage("word_suOperation"));

    /// <summary>Requests the knights whom a knight can marry.</summary>
    public void RequestWholeMarriageView(string id, UIEventCallback cb) =>
        Request("OffspringAction.WholeMarriageView", CreateChildForm(id), cb);

    public void RequestMarriageListView(UIEventCallback cb) => Request("OffspringAction.MarriageList", [], cb);

    /// <summary>
    /// Like <see cref="RequestWholeMarriageView"/>, but first pays diamonds to replace the knights of NPCs with others.
    /// </summary>
    public void RequestRefreshMarriage(string id, UIEventCallback cb) =>
        Request("OffspringAction.RefreshMarriage", CreateChildForm(id), cb);

    public void RequestChildList() =>
        RequestChange("OffspringAction.OffspringList", [],
            static _ => UIMgr.instance.OnEvent("LoverChildMarriageUI", "CheckWedding"));

    public void RequestMarriage(string ownChildId, string partnerId, string itemID) =>
        RequestChange(
            "OffspringAction.Marriage",
            JsonTree.Create("myOffspringId", ownChildId, "fOffspringId", partnerId, "itemType", itemID),
            _ => ShowWeddings());

    /// <summary>Rejects the proposal of another lord's knight.</summary>
    public void RequestCancelMarriage(string childId, UIEventCallback? cb) =>
        Request("OffspringAction.MarriageReject", CreateChildForm(childId), cb);

    /// <summary>Reports which weddings the player has seen.</summary>
    public void RequestCleanMarriageShow(string childIdList) =>
        RequestChange("OffspringAction.CleanMarriageShow", JsonTree.Create("OffspringIdList", childIdList));

    public void RequestDivorce(string id) => RequestChange("OffspringAction.divorce", CreateChildForm(id), ShowGains);

    public void RequestWeddingView(string id) =>
        Request("OffspringAction.weddingView", CreateChildForm(id), UIChildWeddingBlessing.Show);

    public void RequestBlessing(string id) => Request("OffspringAction.blessing", CreateChildForm(id), static reply =>
    {
        UIMgr.instance.OnEvent(BlessingScreen, "Blessing", reply);
        if (reply.GetSubJsonTreeList("syncItem").Count == 0)
            ShowMessage("msg_code_1276");
        else
            ShowGains(reply);
    });

    /// <param name="giftId">The number of the reward tier, starting at 1.</param>
    public void RequestGetBlessingReward(string id, int giftId) =>
        Request("OffspringAction.getBlessingReward", JsonTree.Create("OffspringId", id, "id", giftId), reply =>
        {
            ShowGains(reply);
            GetChildInfo(reply.GetString("OffspringInfo.OffspringId"))?
                .SetSubJsonTree("w_g_t", reply.GetSubJsonTree("OffspringInfo.CoupleInfo.w_g_t"));
            UIMgr.instance.OnEvent(BlessingScreen, "UpdateView", reply);
        });

    /// <summary>Shows the weddings that the player hasn't seen yet.</summary>
    public void ShowWeddings()
    {
        if (GetNeedWeddingChildren() is { Count: > 0 } couples)
            UIChildWedding.Show(couples);
    }

    private static JsonTree CreateChildForm(string childId) => JsonTree.Create("OffspringId", childId);
}
