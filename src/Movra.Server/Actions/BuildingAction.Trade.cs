using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Alchemy, which turns essences into goods, and the trading boat.</summary>
internal sealed partial class BuildingAction
{
    private const int RewardsLogged = 20;
    private const int OnSale = 1;
    internal const int Sold = 2;
    private const int Locked = 3;

    private JsonObject Alchemy => new Alchemist(Player).Chests;

    /// <summary>Clients ask for it whenever a chest is free again, and only then expect something else in it.</summary>
    public void alchemyView()
    {
        new Alchemist(Player).FillChests();
        Reply["alchemy_data"] = Alchemy.DeepClone();
        Reply["logList"] = Player.Own["alchemy_log"]?.DeepClone() ?? new JsonArray();
    }

    public void alchemyRun()
    {
        var slot = EssenceIn(Form.Id("pos_id"));
        if (Alchemy.Members().Any(other => other.Value.Number("end_time") > Now) || slot.Number("end_time") > 0)
            throw new Refusal("Maincity_422");
        slot["end_time"] = Now + Tables["kelda_lair_de"].Number(slot.Text("id") + ".change_time");
        Player.Did(Deed.Alchemy);
        Reply["pos"] = Form.Number("pos_id");
        Reply["id"] = slot.Text("id");
        Reply["end_time"] = slot.Number("end_time");
    }

    public void delAlchemy()
    {
        EssenceIn(Form.Id("pos_id"));
        Alchemy.Remove(Form.Id("pos_id"));
    }

    public void getAlchemy()
    {
        var slot = EssenceIn(Form.Id("pos_id"));
        if (slot.Number("end_time") is var end && (end == 0 || end > Now))
            throw TooEarly("Maincity_172", end);
        var reward = Tables["kelda_lair_de"].Tree(slot.Text("id") + ".reward") ?? [];
        Player.Gain(reward);
        Alchemy.Remove(Form.Id("pos_id"));
        var log = Player.Own["alchemy_log"] as JsonArray ?? [];
        log.Insert(0, new JsonObject { ["rewardList"] = reward.DeepClone(), ["time"] = Now });
        if (log.Count > RewardsLogged)
            log.RemoveAt(RewardsLogged);
        Player.Own["alchemy_log"] ??= log;
        Reply["item_list"] = reward.DeepClone();
    }

    public void boatView()
    {
        foreach (var (key, value) in Boat())
            Reply[key] = value!.DeepClone();
    }

    public void boatShop()
    {
        var (id, offers) = Offer();
        var row = Tables["kelda_boat2"].Tree(id) ?? throw new Refusal("msg_impossible_check");
        NewBill().Add(row["consume"]).Pay();
        Player.Gain(row["exchange"]);
        offers[id] = Sold;
        Player.Did(Deed.Ship);
    }

    /// <summary>A locked offer stays when the boat comes anew.</summary>
    public void boatLock() => SetOffer(Locked);

    public void boatUnlock() => SetOffer(OnSale);

    private JsonObject EssenceIn(string slot) =>
        Alchemy.Tree(slot) is { } found && found.Text("id").Length > 0
            ? found
            : throw new Refusal("msg_impossible_check");

    private void SetOffer(int state)
    {
        var (id, offers) = Offer();
        offers[id] = state;
    }

    private (string Id, JsonObject Offers) Offer()
    {
        var id = Form.Id("id");
        var offers = Boat().Need(Tables["kelda_boat2"].ContainsKey(id) ? "normal" : "special");
        return offers.Int(id) is OnSale or Locked ? (id, offers) : throw new Refusal("msg_impossible_check");
    }

    /// <summary>The boat in port, with new offers when the last one has left.</summary>
    private JsonObject Boat()
    {
        var boat = Player.Data.Need("boatView");
        if (boat.Number("endTime") > Now)
            return boat;
        var rules = Tables["kelda_rule"];
        var kept = boat.Need("normal").Amounts().Where(offer => offer.Amount == Locked)
            .Select(offer => offer.Id).ToList();
        var fresh = Tables["kelda_boat2"].Select(row => row.Key).Except(kept).ToArray();
        Turn.Dice.Shuffle(fresh);
        boat["normal"] = new JsonObject(kept.Select(id => KeyValuePair.Create(id, (JsonNode?)Locked))
            .Concat(fresh.Take(Math.Max(0, rules.Int("boat_offers") - kept.Count))
                .Select(id => KeyValuePair.Create(id, (JsonNode?)OnSale))));
        var packs = new Offers(Player);
        boat["special"] = packs.Family("boat").Where(id => packs.Stock(id) > 0)
            .Select(id => (id, (long)(boat.Int("special." + id) == Locked ? Locked : OnSale))).ToTree();
        boat["endTime"] = Now + rules.Number("boat_stay");
        return boat;
    }
}
