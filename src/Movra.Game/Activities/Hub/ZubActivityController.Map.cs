/*
 * Passes the event requests to the controller's shared senders and applies what some replies
 * change: the world map after a bait, and the shop's purchase counts in the store.
 */
namespace Movra.Game;

// The requests of nightfall, the rebels and the ancient realm's shop.
public partial class ZubActivityController
{
    private const string AncientStore = "ancientView.ancient_store";

    public void RequestCompose(string item_id, int item_num, UIEventCallback? cb) =>
        Claim("ItemAction.composeItem", JsonTree.Create("item_id", item_id, "item_num", item_num), cb);

    /// <summary>Uses a bait, which makes a monster's lair appear near the city.</summary>
    public void RequestCallActivityLair(string item_id, UIEventCallback? cb) =>
        Send("WorldwarAction.callActivityLair", JsonTree.Create("item_id", item_id), cb, _ =>
        {
            // Runs on the reply. The map's grid data is requested again only while the world map
            // is open, so that the new lair can appear there.
            UIMgr.instance.ShowMessage("msg_nightFall_appeared");
            if (UIMain.inWorld)
                Object.GetWorldController().ReqLastMapGridData();
        });

    public JsonTree? GetAncientStoreData() => Store.GetSubJsonTree(AncientStore);

    /// <summary>Returns the number of the player's ancient coins.</summary>
    public int GetAncientScore() => Items.GetItemCount("ACOIN");

    /// <summary>
    /// The reply handler adds the bought number to the stored count, so 2 bought before and 3 now
    /// give 5. The write fires no store event.
    /// </summary>
    public void BuyAncientStoreItem(string id, int num, XUIEventCallback? cb) => Claim(
        "AncientAction.storeBuy", JsonTree.Create("id", id, "num", num), ToCallback(cb),
        _ => Store.SetInt($"{AncientStore}.{id}", Store.GetInt($"{AncientStore}.{id}") + num, fireEvent: false));

    public void UpdateRebellionAttackView(XUIEventCallback? cb) => Request("WorldwarAction.rebelView", ToCallback(cb));

    public void StartRebellionAttack(XUIEventCallback? cb) => Request("WorldwarAction.callRebel", ToCallback(cb));

    /// <summary>
    /// Copies the requested type into the reply, which tells its reader which ranking it holds.
    /// </summary>
    public void UpdateRebellionAttackRanking(int type, XUIEventCallback? cb) =>
        Send("RankingAction.rebelRankview", JsonTree.Create("type", type), ToCallback(cb), reply =>
            reply["type"] = type);
}
