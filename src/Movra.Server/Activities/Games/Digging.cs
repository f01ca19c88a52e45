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
        var view = PotOf(player.Tx).DeepClone().AsObject();
        view["lastIconIdAry"] = player.ServerData["last_dig"]?.DeepClone() ?? new JsonArray();
        return view;
    }

    /// <summary>The client takes the shovel and adds the winnings itself.</summary>
    public static JsonObject Dig(Player player, string item, int count)
    {
        if (item != Shovel || count != 1)
            throw RefusalException.Impossible();
        var pot = PotOf(player.Tx);
        var rules = player.Tables["kelda_rule"];
        var minerals = player.Tables["mineral"];
        var drawn = Enumerable.Range(0, Cells)
            .Select(_ => player.Tx.Random.DrawKey(minerals[$"{Cells}"].Members())).ToList();
        var (best, times) = drawn.CountBy(static key => key)
            .MaxBy(same => (same.Value, -minerals.Long($"{Cells}.{same.Key}.weight")));
        var prize = minerals.CopyOf($"{times}.{best}.reward");
        player.ServerData["last_dig"] = drawn.Select(PictureOf).ToJsonArray();
        pot["jackPot"] = pot.Long("jackPot") + rules.Long("mineral_pot_add");
        if (times == Cells)
        {
            prize["D"] = prize.Long("D") + pot.Long("jackPot");
            AddWinner(player.Tx, pot, player.Id, pot.Long("jackPot"), player.Now);
            pot["jackPot"] = rules.Long("mineral_pot");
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
        player.MarkReported("money");
        return reply;

        string PictureOf(string key) => minerals.Text($"{Cells}.{key}.picture_key");
    }

    /// <summary>At the first look some seeded lords have won already.</summary>
    private static JsonObject PotOf(Transaction tx)
    {
        var pot = tx.WorldData("treasure");
        var min = tx.Tables["kelda_rule"].Int("mineral_pot");
        if (pot.ContainsKey("jackPot"))
            return pot;
        pot["jackPot"] = min + tx.Random.Next(min);
        pot["playInfo"] = new JsonArray();
        var seeded = tx.Sql.Column<long>("SELECT id FROM lords WHERE id >= @0", Lords.FirstNpcId);
        foreach (var (i, lord) in tx.Random.Draw(seeded, FirstWinners).Index())
            AddWinner(
                tx, pot, lord, min + tx.Random.Next(2 * min), tx.Now - (FirstWinners - i) * 9 * Calendar.Hour);
        return pot;
    }

    private static void AddWinner(Transaction tx, JsonObject pot, long id, long amount, long time)
    {
        var lord = tx.Lords.Find(id)!;
        var winners = pot["playInfo"]!.AsArray();
        winners.Insert(0, new JsonObject
        {
            ["head"] = lord.Looks.Text("head"), ["p_head"] = lord.Looks.Int("p_head"), ["playId"] = lord.Uidk,
            ["userName"] = lord.Name, ["playUnionName"] = Alliance.Find(tx, lord.Alliance)?.Tag ?? "",
            ["playWinTime"] = time, ["playWinAmount"] = amount,
        });
        if (winners.Count > Winners)
            winners.RemoveAt(Winners);
    }
}
