using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Handles the player's profile, settings and linked accounts, and lists the kingdoms.</summary>
internal sealed partial class UserAction : GameAction
{
    private const int KingdomsOnGlobe = 78;

    public void serverInfo()
    {
        var war = CrossWar.ShownPeriod(Tx);
        (Reply["server"], Reply["earth_server"]) =
            (new JsonArray([.. Leaderboard.GetKingdoms(Tables).Select(KingdomRow)]), KingdomsOnGlobe);
        Reply["ancient_list"] = AncientRealm.AnnouncedPeriod(Tx) is not { } period ? [] : new JsonArray(new JsonObject
        {
            ["kid"] = AncientRealm.GetKingdom(Tables), ["start_time"] = period.Start, ["end_time"] = period.End,
        });
        Reply["user_server"] = new JsonArray(new JsonObject
        {
            ["back_id"] = Player.StartKingdom, ["front_id"] = Tables["kingdoms"].Text($"{Player.StartKingdom}.name"),
            ["bornKid"] = Player.StartKingdom, ["curKid"] = Player.Home.Kingdom, ["lv"] = Player.Data.Int("lord.lv"),
        });
        // Forbids starting in the other kingdoms. Players can only view and invade them.
        Reply["forbid"] =
            new JsonArray(
                [.. Leaderboard.GetKingdoms(Tables).Where(static id => id != Player.StartKingdom)
                    .Select(static id => (JsonNode)id)]);

        JsonObject KingdomRow(int id)
        {
            var king = Tx.Lords.Find(Throne.KingOf(Tx, id));
            var alliance = Alliance.Find(Tx, king?.AllianceId ?? 0);
            return new JsonObject
            {
                ["kid"] = id, ["front_id"] = Tables["kingdoms"].Text($"{id}.name"), ["back_id"] = id,
                ["crossWarSTime"] = war?.Start ?? 0, ["crossWarETime"] = war?.End ?? 0, ["open"] = 1,
                ["cross_zone"] = 1, ["new_map"] = 1, ["map_id"] = 1,
                ["ancient_kid"] = AncientRealm.GetKingdom(Tables), ["ancient_area"] = AncientRealm.AreaOf(Tables, id),
                ["name"] = king?.Name ?? "", ["gFName"] = alliance?.Name ?? "", ["gSName"] = alliance?.Tag ?? "",
                ["gCountryCode"] = alliance?.Settings.Text("country_code"),
            };
        }
    }

    public void getUserSoldier() => Reply["soldier_list"] = Player.Soldiers.DeepClone();

    /// <summary>Returns another player's profile.</summary>
    public void view()
    {
        if (Tx.FindPlayer(Player.IdOf(Form.Id("fidk"))) is not { } other)
            throw new RefusalException("msg_impossible_check");
        var lord = Profile.Membership(other);
        foreach (var key in (string[])["uidk", "name", "k", "x", "y", "lv", "head", "p_head", "sex", "title",
            "titleId", "country_code", "sword"])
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
        Tx.Cells.MarkChanged(Player.Place);
        Reply["code"] = code;
    }

    /// <summary>Delivers a pack without payment. Only allowed with a debug configuration.</summary>
    public void testPayment()
    {
        if (!Services.Files.IsEnabled("debug"))
            throw RefusalException.Impossible();
        var order = new JsonObject { ["c_order_id"] = $"{Player.Id}_{Accounts.NewSecret()}",
            ["recharge_id"] = Form.Id("p_id") };
        Orders.Announce(Player, Tables, Form.Id("p_id"));
        Orders.Deliver(Player, order, static _ => true);
    }

    public void starNoTips() => Player.ServerData["rated"] = 1;

    public void starRating()
    {
        if (Player.ServerData.Int("rated") == 1)
            return;
        ListsCurrenciesAsItems = true;
        Player.ServerData["rated"] = 1;
        Player.Gain(Tables["praisereward"].At("1.item"));
    }
}
