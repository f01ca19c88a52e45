namespace Movra.Game;

// What is asked of the server about children and their marriages.
public partial class LoverController
{
    private const string BlessingScreen = "ChildWeddingBlessingUI";

    private static readonly string[] s_announced =
        ["OffspringId", "OffspringType", "OffspringName", "Qual", "o_s", "o_p", "Level", "Gender"];

    public void RequestGiveChildName(string id, string cname, UIEventCallback? cb) =>
        Change("OffspringAction.Naming", JsonTree.Create("OffspringId", id, "OffspringName", cname), cb);

    public void RequestAddChildNum() => Change("OffspringAction.addBedNum", []);

    public void RequestCulture(string id) => Change("OffspringAction.Train", About(id));

    /// <param name="type">1 for children, 2 for single knights, 3 for married ones.</param>
    public void RequestCultureAll(int type) => Change("OffspringAction.TrainAll", JsonTree.Create("type", type));

    public void RequestRestore(string id, int num) =>
        Change("OffspringAction.RecoverNum", JsonTree.Create("OffspringId", id, "item_num", num));

    /// <param name="children">A JSON array of their ids.</param>
    public void RequestRestoreAll(string children) =>
        Change("OffspringAction.RecoverAll", JsonTree.Create("children", children));

    public void requestKnighted(string id, UIEventCallback cb) =>
        Change("OffspringAction.Seal", About(id), _ => cb(JsonTree.Create("id", id)));

    /// <summary>The world hears of it once the server has agreed.</summary>
    public void RequestWholePropose(string id, string itemId) =>
        Change("OffspringAction.WholePropose", JsonTree.Create("OffspringId", id, "itemType", itemId), _ =>
        {
            var child = Child(id);
            var card = JsonTree.Create("chatType", ChatController.Propose);
            foreach (var key in s_announced)
                card[key] = child.GetString(key);
            var text = $"[{Localization.Get(child.GetString("OffspringType"))}]{Localization.Get("marry_Unite_Ask")}";
            Object.GetChatController().SendChat(ChatController.WorldChannel, text, card.ToString());
        });

    public void RequestProposeCancel(string id) => Change("OffspringAction.ProposeCancel", About(id));

    public void RequestPropose(string childId, string uid, string itemId) => Change(
        "OffspringAction.Propose", JsonTree.Create("OffspringId", childId, "fuidk", uid, "itemType", itemId),
        static _ => ShowMessage("word_suOperation"));

    public void RequestWholeMarriageView(string id, UIEventCallback cb) =>
        Request("OffspringAction.WholeMarriageView", About(id), cb);

    public void RequestMarriageListView(UIEventCallback cb) => Request("OffspringAction.MarriageList", [], cb);

    public void RequestRefreshMarriage(string id, UIEventCallback cb) =>
        Request("OffspringAction.RefreshMarriage", About(id), cb);

    public void RequestChildList() =>
        Change("OffspringAction.OffspringList", [],
            static _ => UIMgr.instance.OnEvent("LoverChildMarriageUI", "CheckWedding"));

    public void RequestMarriage(string mid, string fid, string itemID) =>
        Change(
            "OffspringAction.Marriage", JsonTree.Create("myOffspringId", mid, "fOffspringId", fid, "itemType", itemID),
            _ => ShowWeddings());

    public void RequestCancelMarriage(string childId, UIEventCallback? cb) =>
        Request("OffspringAction.MarriageReject", About(childId), cb);

    public void RequestCleanMarriageShow(string childIdList) =>
        Change("OffspringAction.CleanMarriageShow", JsonTree.Create("OffspringIdList", childIdList));

    public void RequestDivorce(string id) => Change("OffspringAction.divorce", About(id));

    public void RequestWeddingView(string id) =>
        Request("OffspringAction.weddingView", About(id), UIChildWeddingBlessing.Show);

    public void RequestBlessing(string id) => Request("OffspringAction.blessing", About(id), static reply =>
    {
        UIMgr.instance.OnEvent(BlessingScreen, "Blessing", reply);
        if (reply.GetSubJsonTreeList("syncItem").Count == 0)
            ShowMessage("msg_code_1276");
        else
            ShowGains(reply);
    });

    /// <param name="giftId">The tier, from 1.</param>
    public void RequestGetBlessingReward(string id, int giftId) =>
        Request("OffspringAction.getBlessingReward", JsonTree.Create("OffspringId", id, "id", giftId), reply =>
        {
            ShowGains(reply);
            GetChildInfo(reply.GetString("OffspringInfo.OffspringId"))?
                .SetSubJsonTree("w_g_t", reply.GetSubJsonTree("OffspringInfo.CoupleInfo.w_g_t"));
            UIMgr.instance.OnEvent(BlessingScreen, "UpdateView", reply);
        });

    /// <summary>Opens the show of those weddings that the player hasn't seen.</summary>
    public void ShowWeddings()
    {
        if (GetNeedWeddingChildren() is { Count: > 0 } couples)
            UIChildWedding.Show(couples);
    }

    private static JsonTree About(string child) => JsonTree.Create("OffspringId", child);
}
