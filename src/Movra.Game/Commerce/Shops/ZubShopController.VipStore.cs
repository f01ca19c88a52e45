namespace Movra.Game;

public partial class ZubShopController
{
    /// <summary>Buys an offer of the VIP store; its items fly into the bag.</summary>
    public void BuyVipStore(string id, int num, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("ShopAction.buyVipStore", JsonTree.Create("id", id, "num", num), (_, _, _, reply) =>
        {
            GlobalManager.main_actor?.GetZubItemController()!.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            cb?.Invoke(reply);
        });
}
