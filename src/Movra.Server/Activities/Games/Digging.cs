using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Digging for treasure: five pictures are drawn, and the most frequent one, or the rarer of two pairs, wins its row of
/// "mineral" for that count. Every dig adds to a jackpot of the whole world, which five equal pictures take.
/// </summary>
internal static class Digging
{
    private const string Shovel = "HOE";
    private const int Cells = 5, Winners = 10, FirstWinners = 4;

    public static JsonObject View(Player player)
    {
        var view = PotOf(player.Turn).DeepClone().AsObject();
        view["lastIconIdAry"] = player.Own["last_dig"]?.DeepClone() ?? new JsonArray();
        return view;
    }

    /// <summary>The client takes the shovel and adds the winnings itself.</summary>
    public static JsonObject Dig(Player player, string item, int count)
    {
        if (item != Shovel || count != 1)
            throw Refusal.Impossible();
        var pot = PotOf(player.Turn);
        var rules = player.Tables["kelda_rule"];
        var minerals = player.Tables["mineral"];
        var drawn = Enumerable.Range(0, Cells)
            .Select(_ => player.Turn.Dice.DrawKey(minerals[$"{Cells}"].Members())).ToList();
        var (best, times) = drawn.CountBy(static key => key)
            .MaxBy(same => (same.Value, -minerals.Number($"{Cells}.{same.Key}.weight")));
        var prize = minerals.CopyOf($"{times}.{best}.reward");
        player.Own["last_dig"] = drawn.Select(PictureOf).Listed();
        pot["jackPot"] = pot.Number("jackPot") + rules.Number("mineral_pot_add");
        if (times == Cells)
        {
            prize["D"] = prize.Number("D") + pot.Number("jackPot");
            AddWinner(player.Turn, pot, player.Id, pot.Number("jackPot"), player.Now);
            pot["jackPot"] = rules.Number("mineral_pot");
        }
        var reply = View(player);
        (reply["winPicture"], reply["isWinBig"]) = (prize.Count > 0 ? PictureOf(best) : "", times == Cells ? 1 : 0);
        // The client has counted the shovel before it asked, so that older news may have brought it back.
        if (prize.ContainsKey(Shovel))
            player.ChangeSilently(Shovel, -1);
        else
            player.Take(Shovel, 1);
        if (prize.Count > 0)
            reply["winIconAry"] = player.GainSilently(prize);
        // The balance would hold the diamonds that the client is about to add.
        player.Untouch("money");
        return reply;

        string PictureOf(string key) => minerals.Text($"{Cells}.{key}.picture_key");
    }

    /// <summary>At the first look some seeded lords have won already.</summary>
    private static JsonObject PotOf(Turn turn)
    {
        var pot = turn.Fact("treasure");
        var least = turn.Tables["kelda_rule"].Int("mineral_pot");
        if (pot.ContainsKey("jackPot"))
            return pot;
        pot["jackPot"] = least + turn.Dice.Next(least);
        pot["playInfo"] = new JsonArray();
        var seeded = turn.Rows.Column<long>("SELECT id FROM lords WHERE id >= @0", Lords.FirstSeeded);
        foreach (var (i, lord) in turn.Dice.Draw(seeded, FirstWinners).Index())
            AddWinner(
                turn, pot, lord, least + turn.Dice.Next(2 * least), turn.Now - (FirstWinners - i) * 9 * Calendar.Hour);
        return pot;
    }

    private static void AddWinner(Turn turn, JsonObject pot, long id, long amount, long time)
    {
        var lord = turn.Lords.Find(id)!;
        var winners = pot["playInfo"]!.AsArray();
        winners.Insert(0, new JsonObject
        {
            ["head"] = lord.Looks.Text("head"), ["p_head"] = lord.Looks.Int("p_head"), ["playId"] = lord.Uidk,
            ["userName"] = lord.Name, ["playUnionName"] = Alliance.Find(turn, lord.Alliance)?.Tag ?? "",
            ["playWinTime"] = time, ["playWinAmount"] = amount,
        });
        if (winners.Count > Winners)
            winners.RemoveAt(Winners);
    }
}
