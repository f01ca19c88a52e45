using System.Text.Json.Nodes;

namespace Movra.Server;

// Alchemy, which turns essences into goods, and the trading boat.
internal sealed partial class BuildingAction
{
    private const int MaxLoggedRewards = 20;

    private JsonObject AlchemyChests => new Alchemist(Player).Chests;

    /// <summary>
    /// Puts waiting essences into free chests, then returns all chests. Clients send this request whenever a chest
    /// becomes free.
    /// </summary>
    public void alchemyView()
    {
        new Alchemist(Player).FillChests();
        Reply["alchemy_data"] = AlchemyChests.DeepClone();
        Reply["logList"] = Player.ServerData["alchemy_log"]?.DeepClone() ?? new JsonArray();
    }

    /// <summary>Starts to turn the essence in a chest into goods.</summary>
    public void alchemyRun()
    {
        var chest = RequireEssence(Form.Id("pos_id"));
        if (AlchemyChests.Members().Any(other => other.Value.Long("end_time") > Now) || chest.Long("end_time") > 0)
            throw new RefusalException("Maincity_422");
        chest["end_time"] = Now + Tables["kelda_lair_de"].Long(chest.Text("id") + ".change_time");
        Player.CountDeed(Deed.Alchemy);
        Reply["pos"] = Form.Int("pos_id");
        Reply["id"] = chest.Text("id");
        Reply["end_time"] = chest.Long("end_time");
    }

    public void delAlchemy()
    {
        RequireEssence(Form.Id("pos_id"));
        AlchemyChests.Remove(Form.Id("pos_id"));
    }

    /// <summary>Collects the goods in a chest whose alchemy is complete.</summary>
    public void getAlchemy()
    {
        var chest = RequireEssence(Form.Id("pos_id"));
        if (chest.Long("end_time") is var end && (end == 0 || end > Now))
            throw TooEarly("Maincity_172", end);
        var reward = Tables["kelda_lair_de"].Tree(chest.Text("id") + ".reward") ?? [];
        Player.Gain(reward);
        AlchemyChests.Remove(Form.Id("pos_id"));
        var log = Player.ServerData["alchemy_log"] as JsonArray ?? [];
        log.Insert(0, new JsonObject { ["rewardList"] = reward.DeepClone(), ["time"] = Now });
        if (log.Count > MaxLoggedRewards)
            log.RemoveAt(MaxLoggedRewards);
        Player.ServerData["alchemy_log"] ??= log;
        Reply["item_list"] = reward.DeepClone();
    }

    public void boatView()
    {
        foreach (var (key, value) in Boat.BoatOf(Player))
            Reply[key] = value!.DeepClone();
    }

    /// <summary>Buys one of the boat's offers.</summary>
    public void boatShop()
    {
        var (id, offers) = RequestedOffer();
        var row = Tables["kelda_boat2"].Tree(id) ?? throw new RefusalException("msg_impossible_check");
        NewBill().Add(row["consume"]).Pay();
        Player.Gain(row["exchange"]);
        offers[id] = Boat.Sold;
        Player.CountDeed(Deed.BoatPurchase);
    }

    /// <summary>Locks an offer, so that the next boat brings it again.</summary>
    public void boatLock() => SetOfferState(Boat.Locked);

    public void boatUnlock() => SetOfferState(Boat.OnSale);

    private JsonObject RequireEssence(string chestId) =>
        AlchemyChests.Tree(chestId) is { } chest && chest.Text("id").Length > 0
            ? chest
            : throw new RefusalException("msg_impossible_check");

    private void SetOfferState(int state)
    {
        var (id, offers) = RequestedOffer();
        offers[id] = state;
    }

    private (string Id, JsonObject Offers) RequestedOffer()
    {
        var id = Form.Id("id");
        var offers = Boat.BoatOf(Player).GetOrAdd(Tables["kelda_boat2"].ContainsKey(id) ? "normal" : "special");
        return offers.Int(id) is Boat.OnSale or Boat.Locked
            ? (id, offers) : throw new RefusalException("msg_impossible_check");
    }
}
