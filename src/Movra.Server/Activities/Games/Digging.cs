using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Digging for treasure. Each dig draws five pictures. The most frequent picture wins the prize that "mineral" has for
/// it and its count; of several equally frequent ones, the rarest counts. Each dig adds to a jackpot that all players
/// share, and five equal pictures win it.
/// </summary>
internal static class Digging
{
    private const string Shovel = "HOE";
    private const int PictureCount = 5, MaxWinners = 10, InitialWinners = 4;

    public static JsonObject View(Player player)
    {
        var view = JackpotOf(player.Tx).DeepClone().AsObject();
        view["lastIconIdAry"] = player.ServerData["last_dig"]?.DeepClone() ?? new JsonArray();
        return view;
    }

    /// <summary>Digs once. Clients remove the shovel and add the prizes themselves.</summary>
    public static JsonObject Dig(Player player, string item, int count)
    {
        if (item != Shovel || count != 1)
            throw RefusalException.Impossible();
        var jackpot = JackpotOf(player.Tx);
        var rules = player.Tables["kelda_rule"];
        var minerals = player.Tables["mineral"];
        var drawn = Enumerable.Range(0, PictureCount)
            .Select(_ => player.Tx.Random.DrawKey(minerals[$"{PictureCount}"].Members())).ToList();
        var (bestPicture, times) = drawn.CountBy(static key => key)
            .MaxBy(entry => (entry.Value, -minerals.Long($"{PictureCount}.{entry.Key}.weight")));
        var prize = minerals.CopyOf($"{times}.{bestPicture}.reward");
        player.ServerData["last_dig"] = drawn.Select(PictureOf).ToJsonArray();
        jackpot["jackPot"] = jackpot.Long("jackPot") + rules.Long("mineral_pot_add");
        if (times == PictureCount)
        {
            prize["D"] = prize.Long("D") + jackpot.Long("jackPot");
            AddWinner(player.Tx, jackpot, player.Id, jackpot.Long("jackPot"), player.Now);
            jackpot["jackPot"] = rules.Long("mineral_pot");
        }
        var reply = View(player);
        (reply["winPicture"], reply["isWinBig"]) =
            (prize.Count > 0 ? PictureOf(bestPicture) : "", times == PictureCount ? 1 : 0);
        // Reports how many shovels are left, because an older message may have overwritten the number that the client
        // has already lowered. If the prize includes shovels, the client is about to add them, so nothing is reported.
        if (prize.ContainsKey(Shovel))
            player.ChangeGoodsSilently(Shovel, -1);
        else
            player.TakeAndReportTotal(Shovel, 1);
        if (prize.Count > 0)
            reply["winIconAry"] = player.GainSilently(prize);
        // Leaves out the balance, which would already include the diamonds that the client is about to add.
        player.MarkReported("money");
        return reply;

        string PictureOf(string key) => minerals.Text($"{PictureCount}.{key}.picture_key");
    }

    /// <summary>Returns the state of the jackpot. The first call adds a few NPCs as earlier winners.</summary>
    private static JsonObject JackpotOf(Transaction tx)
    {
        var jackpot = tx.WorldData("treasure");
        var initialJackpot = tx.Tables["kelda_rule"].Int("mineral_pot");
        if (jackpot.ContainsKey("jackPot"))
            return jackpot;
        jackpot["jackPot"] = initialJackpot + tx.Random.Next(initialJackpot);
        jackpot["playInfo"] = new JsonArray();
        var npcs = tx.Sql.Column<long>("SELECT id FROM lords WHERE id >= @0", Lords.FirstNpcId);
        foreach (var (i, lord) in tx.Random.Draw(npcs, InitialWinners).Index())
            AddWinner(
                tx, jackpot, lord, initialJackpot + tx.Random.Next(2 * initialJackpot),
                tx.Now - (InitialWinners - i) * 9 * Calendar.SecondsPerHour);
        return jackpot;
    }

    private static void AddWinner(Transaction tx, JsonObject jackpot, long id, long amount, long time)
    {
        var lord = tx.Lords.Find(id)!;
        var winners = jackpot["playInfo"]!.AsArray();
        winners.Insert(0, new JsonObject
        {
            ["head"] = lord.Looks.Text("head"), ["p_head"] = lord.Looks.Int("p_head"), ["playId"] = lord.Uidk,
            ["userName"] = lord.Name, ["playUnionName"] = Alliance.Find(tx, lord.AllianceId)?.Tag ?? "",
            ["playWinTime"] = time, ["playWinAmount"] = amount,
        });
        if (winners.Count > MaxWinners)
            winners.RemoveAt(MaxWinners);
    }
}
