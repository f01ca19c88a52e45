/*
 * Sends a purchase to the server and takes the results from its reply: first the items, then the
 * alliance's score and coins, and only then the caller's callback, which can therefore draw the
 * new amounts.
 */
namespace Movra.Game;

public partial class ZubShopController
{
    /// <summary>Buys an item in the alliance store, for alliance coins.</summary>
    public void GroupBuyItem(int buy_num, string itemid, UIEventCallback cb) =>
        GlobalManager.requestMgr.Request("GroupAction.buyItem", JsonTree.Create("buy_num", buy_num, "itemid", itemid),
            (_, _, _, reply) =>
            {
                Object.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
                Object.GetPropController().UpdatePropertySet(
                    new JsonTree { ["group.score"] = reply.GetInt("score"),
                        ["group.group_gold"] = reply.GetInt("group_gold") });
                cb(reply);
            });
}
