using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The player's kingdom, profile and rating.</summary>
internal sealed partial class UserAction : GameAction
{
    private const int KingdomsOnGlobe = 78;

    public void serverInfo()
    {
        var war = CrossWar.Shown(Turn);
        (Reply["server"], Reply["earth_server"]) =
            (new JsonArray([.. Contest.Rivals(Tables).Select(KingdomRow)]), KingdomsOnGlobe);
        Reply["ancient_list"] = AncientRealm.Known(Turn) is not { } run ? [] : new JsonArray(new JsonObject
        {
            ["kid"] = AncientRealm.KingdomOf(Tables), ["start_time"] = run.Start, ["end_time"] = run.End,
        });
        Reply["user_server"] = new JsonArray(new JsonObject
        {
            ["back_id"] = Player.Kingdom, ["front_id"] = Tables["kingdoms"].Text($"{Player.Kingdom}.name"),
            ["bornKid"] = Player.Kingdom, ["curKid"] = Player.Home.Kingdom, ["lv"] = Player.Data.Int("lord.lv"),
        });
        // The other kingdoms can be looked at and invaded, but nobody begins there.
        Reply["forbid"] =
            new JsonArray(
                [.. Contest.Rivals(Tables).Where(static id => id != Player.Kingdom).Select(static id => (JsonNode)id)]);

        JsonObject KingdomRow(int id)
        {
            var king = Turn.Lords.Find(Throne.KingOf(Turn, id));
            var alliance = Alliance.Find(Turn, king?.Alliance ?? 0);
            return new JsonObject
            {
                ["kid"] = id, ["front_id"] = Tables["kingdoms"].Text($"{id}.name"), ["back_id"] = id,
                ["crossWarSTime"] = war?.Start ?? 0, ["crossWarETime"] = war?.End ?? 0, ["open"] = 1,
                ["cross_zone"] = 1, ["new_map"] = 1, ["map_id"] = 1,
                ["ancient_kid"] = AncientRealm.KingdomOf(Tables), ["ancient_area"] = AncientRealm.AreaOf(Tables, id),
                ["name"] = king?.Name ?? "", ["gFName"] = alliance?.Name ?? "", ["gSName"] = alliance?.Tag ?? "",
                ["gCountryCode"] = alliance?.Settings.Text("country_code"),
            };
        }
    }

    public void getUserSoldier() => Reply["soldier_list"] = Player.Soldiers.DeepClone();

    /// <summary>Another player's profile.</summary>
    public void view()
    {
        if (Turn.FindPlayer(Player.IdOf(Form.Id("fidk"))) is not { } other)
            throw new Refusal("msg_impossible_check");
        var lord = Profile.Membership(other);
        foreach (var key in (string[])["uidk", "name", "k", "x", "y", "lv", "head", "p_head", "sex", "titleId",
            "country_code", "sword"])
            lord[key] = other.Data.At("lord." + key)?.DeepClone();
        lord["stat"] = Profile.Statistics(other);
        if (other.IsAbroad)
            lord["ancient_pre_pos_k"] = other.Home.Kingdom;
        lord["hallowId"] = Hallows.WornBy(other) ?? "";
        Reply["lord_data"] = lord;
        Reply["hero_data"] = other.Data.At("heroView.had")!.DeepClone();
    }

    public void setCountryCode()
    {
        var code = Form.Text("takeoff") == "1" ? "" : Form.Id("code");
        Player.Data.Set("lord.country_code", code);
        Reply["code"] = code;
    }

    /// <summary>Delivers a pack unpaid, where the configuration is a developer's.</summary>
    public void testPayment()
    {
        if (!Services.Files.IsOn("debug"))
            throw Refusal.Impossible();
        var order = new JsonObject { ["c_order_id"] = $"{Player.Id}_{Accounts.NewSecret()}",
            ["recharge_id"] = Form.Id("p_id") };
        Orders.Announce(Player, Tables, Form.Id("p_id"));
        Orders.Deliver(Player, order, static _ => true);
    }

    public void starNoTips() { }

    public void starRating()
    {
        if (Player.Own.Int("rated") == 1)
            return;
        CurrenciesAsItems = true;
        Player.Own["rated"] = 1;
        Player.Gain(Tables["praisereward"].At("1.item"));
    }
}
