/*
 * Sends the requests to view and buy soul stones, and hands each reply to the caller's callback if
 * there is one.
 */
namespace Movra.Game;

// Sends the requests of the shop that sells soul stones.
public partial class ZubShopController
{
    public void GetSoulStoneView(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("ShopAction.soulStoneView", new JsonTree(),
            (_, _, _, reply) => cb?.Invoke(reply));

    public void BuySoulStone(int offerNumber, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("ShopAction.buySoulStone", JsonTree.Create("type", offerNumber),
            (_, _, _, reply) =>
        {
            // Runs before cb, so the callback finds the items already added; a reply without
            // item_list passes an empty tree.
            Object.GetZubItemController().AddItemData(reply.GetSubJsonTree("item_list") ?? JsonTree.Empty, true);
            cb?.Invoke(reply);
        });
}
