using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Handles the bag: uses items, opens boxes, and makes or breaks down items.</summary>
internal sealed partial class ItemAction : GameAction
{
    private const string FireSand = "FIRE_SAND";

    public void bagView()
    {
        foreach (var (key, value) in Player.Data.GetOrAdd("bagView"))
            Reply[key] = value?.DeepClone();
    }

    /// <summary>Returns the player's items of a type.</summary>
    public void classification()
    {
        var type = Form.Int("type");
        Reply["have"] = Player.Data.At("bagView.item_list").Amounts()
            .Where(item => Tables["item"].Int(item.Id + ".type") == type).ToTree();
    }

    /// <summary>
    /// Opens boxes. Doesn't report the opened boxes as a change, because clients subtract them themselves.
    /// </summary>
    public void openbag()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("item_num"));
        RemoveItems(item, count, silently: true);
        Reply["reward_list"] = OpenBoxes(item, count);
    }

    /// <summary>
    /// Uses items. Speed-up items act on "object", which is a construction if "queue" is set. With "isDiamond" 2,
    /// missing items are bought.
    /// </summary>
    public void useAllItem()
    {
        // Lists currencies among the items, because clients show what the player has gained from this list. They skip
        // its first entry, which is the used item.
        ListsCurrenciesAsItems = true;
        var (item, count, target) = (Form.Id("itemId"), Form.Int("itemNum"), Form.Id("object"));
        var job = target.Length == 0 ? null
            : Form.Text("queue").Length > 0 ? TimedJob.Construction(Player, target)
                : TimedJob.ForTarget(Player, target);
        count = job?.CountUseful(Player, Tables, item, count) ?? count;
        if (Form.Int("isDiamond") == 2)
            Hallows.UseItems(Player, Form.Id("hallowsId"), item, count);
        else
            RemoveItems(item, count, silently: false);
        var extra = new JsonObject();
        Reply["extra"] = extra;
        if (job != null)
            extra["endTime"] = job.Shorten(Player, Tables, item, count);
        else if (item == FireSand)
            new Wall(Player).PutOutFire();
        else if (Tables["item"].At(item + ".random_box_item_list") is JsonArray)
            OpenBoxes(item, count);
        else
            ApplyEffect(Tables["item"].Tree(item + ".effect") ?? throw new RefusalException("msg_use_failed"), count,
                extra);
    }

    /// <summary>Exchanges experience beyond the last level for energy, up to a daily limit.</summary>
    public void addPowerByOverExp()
    {
        var exp = Form.Int("exp");
        var rules = Tables["kelda_rule"];
        var energy = exp * rules.Long("lord_exp_cost");
        var exchangedToday = Player.Data.Long("lord.today_exchange") + energy;
        var surplus = Player.Data.Long("lord.exp") - Tables["lord_exp"].Amounts().Max(level => level.Amount);
        if (exp < 1 || exp > surplus || exchangedToday > rules.Long("lord_exp_limit"))
            throw new RefusalException("msg_use_failed");
        Player.AddLordExp(-exp);
        Player.ChangeEnergy(energy);
        Player.Data.Set("lord.today_exchange", exchangedToday);
        Reply["today_exchange"] = exchangedToday;
        Player.PushEnergy();
    }

    private void RemoveItems(string item, int count, bool silently)
    {
        if (count < 1)
            throw new RefusalException("msg_use_failed");
        if (Player.GetOwnedAmount(item) is var owned && owned < count)
        {
            var left = new JsonObject { ["itemId"] = item, ["num"] = owned, ["diff"] = 0 };
            throw new RefusalException("no_enough_item", new JsonObject { ["syncItem"] = new JsonArray(left) });
        }
        if (silently)
            Player.ChangeGoodsSilently(item, -count);
        else
            Player.ChangeGoods(item, -count);
    }

    /// <summary>
    /// Opens boxes and returns the prizes. A box lists its contents as item, count, weight, item, count, weight and so
    /// on. An hourglass, which has an "item_time", gives at least the idle rewards of this time.
    /// </summary>
    private JsonObject OpenBoxes(string box, int count)
    {
        var row = Tables["item"].Tree(box);
        var boxesPerDraw = Math.Max(1, row.Int("use_num"));
        if (row?["random_box_item_list"] is not JsonArray contents || count % boxesPerDraw != 0)
            throw new RefusalException("msg_use_failed");
        var prizes = contents.Chunk(3)
            .Select(prize => (Id: prize[0]!.ToString(), Count: (long)prize[1]!, Weight: (int)prize[2]!)).ToList();
        var gained = new JsonObject();
        for (var drawsLeft = count / boxesPerDraw; drawsLeft > 0; drawsLeft--)
        {
            var draw = Tx.Random.Next(prizes.Sum(prize => prize.Weight));
            var (id, amount, _) = prizes.First(prize => (draw -= prize.Weight) < 0);
            gained[id] = gained.Long(id)
                + Math.Max(amount, new Campaign(Player).GetIdleAmount(id, row.Long("item_time")));
        }
        Player.Gain(gained);
        return gained;
    }

    private void ApplyEffect(JsonObject effect, int count, JsonObject extra)
    {
        foreach (var (key, amountPerItem) in effect.Amounts())
        {
            var amount = checked(amountPerItem * count);
            switch (key)
            {
                case "en":
                    Player.ChangeEnergy(amount);
                    extra["a_power"] = Player.Data.Long("a_power");
                    break;
                case "lord_exp":
                    Player.AddLordExp(amount);
                    extra["lordExp"] = Player.Data.Long("lord.exp");
                    break;
                case "wall_durability":
                    var wall = new Wall(Player);
                    if (wall.Hp >= wall.Row.Long("wall_durability"))
                        throw new RefusalException("castleWall_tips1");
                    wall.Repair(amount);
                    extra["wall_hp"] = wall.Hp;
                    break;
                case "water":
                    extra["water"] = new Church(Player).ChangeWater(amount);
                    break;
                case var currency when Player.IsCurrency(currency):
                    Player.ChangeGoods(currency, amount);
                    break;
                default:
                    throw new RefusalException("msg_use_failed");
            }
        }
    }
}
