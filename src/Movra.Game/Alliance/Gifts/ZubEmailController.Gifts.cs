/*
 * Sends the gift requests through RequestGifts, which prefixes the verb with "GroupAction." and
 * hands only the reply on to the callback. Claiming one gift adds its rewards to the stored bag
 * counts here, whereas claiming all passes the reply's "syncItem" list to the item controller.
 * Either way the caller's callback runs last, after the items are booked.
 */
namespace Movra.Game;

// Claims and deletes the gift boxes that the player has received through his alliance.
public partial class ZubEmailController
{
    public static void DelUnionGift(string index, UIEventCallback cb) =>
        RequestGifts("delGiftOne", JsonTree.Create("index", index), cb);

    public static void DelAllUnionGift(UIEventCallback cb) => RequestGifts("delGiftAll", [], cb);

    public void GetUnionGift(string index, UIEventCallback cb) =>
        RequestGifts("getGiftOne", JsonTree.Create("index", index), reply =>
        {
            var store = Object.GetPropController();
            var rewards = reply.GetSubJsonTree("reward_list", JsonTree.Empty);
            // The reply holds gains, not totals: with 5 in the bag and a reward of 3, the count
            // becomes 8.
            foreach (var id in rewards.GetKeys())
                store.SetInt("bagView.item_list." + id, store.GetInt("bagView.item_list." + id) + rewards.GetInt(id));
            UITaskReward.ShowGetRewardsFlowToTopLeft(rewards, null, null);
            cb(reply);
        });

    public void GetAllUnionGift(UIEventCallback cb) => RequestGifts("getGiftAll", [], reply =>
    {
        Object.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
        cb(reply);
    });

    private static void RequestGifts(string verb, JsonTree form, UIEventCallback cb) =>
        GlobalManager.requestMgr.Request("GroupAction." + verb, form, (_, _, _, reply) => cb(reply));
}
