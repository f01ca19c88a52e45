/*
 * Covers the gifts a player can open, the store where he spends alliance coins, and the view of
 * the alliance's warehouse. AllianceServices supplies the gifts and decides which can be opened;
 * OpenGift draws the reward and records it on the gift, and the caller then hands it to the
 * player. Opening gifts ends with a push of the gift badge.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

// Gifts, the store and the warehouse.
internal sealed partial class GroupAction
{
    private JsonObject Gifts => AllianceServices.GiftsOf(Player);

    /// <summary>
    /// Cloned because a JSON node can have only one parent, and the gifts already belong to the
    /// stored data.
    /// </summary>
    public void giftView() => Reply["data"] = Gifts.DeepClone();

    /// <summary>
    /// Opens one gift. The reward isn't reported as a change, because clients add "reward_list" to the bag themselves.
    /// </summary>
    public void getGiftOne()
    {
        // Null if the index is unknown. CanOpen has to return false for that, because OpenGift
        // writes to the gift.
        var gift = Gifts[Form.Id("index")];
        var reward = AllianceServices.CanOpen(Player, gift)
            ? OpenGift(gift!)
            : throw new RefusalException("union_gift_expired");
        foreach (var (item, count) in reward.Amounts())
            Player.ChangeGoodsSilently(item, count);
        // The reward is already attached to the gift, so the reply needs a copy.
        Reply["reward_list"] = reward.DeepClone();
        PushGiftBadge();
    }

    public void getGiftAll()
    {
        // OpenGift changes only the gift's own content, not the collection being enumerated. The
        // reply has no "reward_list" here, so the rewards go through Gain instead of a silent
        // change.
        foreach (var (_, gift) in Gifts.Where(gift => AllianceServices.CanOpen(Player, gift.Value)))
            Player.Gain(OpenGift(gift!));
        PushGiftBadge();
    }

    public void delGiftOne() => DeleteGifts(index => index == Form.Id("index"));

    public void delGiftAll() => DeleteGifts(static _ => true);

    public void buyItem()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        var item = Form.Id("itemid");
        var count = Form.Int("buy_num");
        // The count must equal the size of an offer, not a multiple of it: if an item is sold only
        // in tens, a request for 20 is refused. Without a match the default pair has a null value,
        // which leads to the refusal.
        var offer = Tables["union_store"]
            .FirstOrDefault(offer => offer.Value.Text("item") == item && offer.Value.Int("num") == count).Value
            ?? throw RefusalException.Impossible();
        if (Player.AllianceCoins < offer.Long("need_score"))
            throw new RefusalException("union_coins_short");
        // The player pays with his own coins. The alliance's score is only reported in the reply,
        // not reduced.
        Player.AllianceCoins -= offer.Long("need_score");
        Player.ChangeGoods(item, count);
        (Reply["score"], Reply["group_gold"]) = (alliance.GetStock(Alliance.ScoreResource), Player.AllianceCoins);
    }

    public void groupWarehouseView()
    {
        var alliance = RequireAlliance(AllianceRank.R1);
        foreach (var (resource, row) in Tables["union_warehouse"])
            Reply.Set("warehouseView." + resource, new JsonObject
            {
                ["curCap"] = alliance.GetStock(resource), ["cap"] = row.Long("cap"),
                ["speed"] = alliance.HourlyGain(resource),
            });
        Reply["warehouseLog"] = alliance.SpendingLog.DeepClone();
    }

    /// <summary>
    /// Picks one entry of the gift's "one_of" list at random, item and amount together, and stores
    /// it as the gift's "reward". The assignment also returns that stored node, so callers must
    /// clone it before putting it elsewhere.
    /// </summary>
    private JsonNode OpenGift(JsonNode gift) =>
        gift["reward"] =
            new[] { Tx.Random.Pick(Tables["union_gift"].At(gift.Text("item") + ".one_of").Amounts()
                .ToList()) }.ToTree();

    /// <summary>Deletes the selected gifts, except those that can still be opened.</summary>
    private void DeleteGifts(Func<string, bool> isSelected)
    {
        // The list is completed before the first removal, because removing entries while
        // enumerating them would fail. An unknown index selects nothing and causes no refusal.
        foreach (var (index, _) in Gifts.Where(gift =>
            isSelected(gift.Key) && !AllianceServices.CanOpen(Player, gift.Value)).ToList())
            Gifts.Remove(index);
    }

    /// <summary>
    /// Does nothing for a player without an alliance, as the gift methods don't require one
    /// themselves.
    /// </summary>
    private void PushGiftBadge() => Player.Alliance?.PushBadge(Alliance.GiftBadge, AllianceServices.UnopenedGiftCount);
}
