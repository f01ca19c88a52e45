using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Hallows: relics that exist only once in each kingdom. NPC lords hold them at first. A lord who defeats a holder's
/// castle takes them.
/// </summary>
internal sealed class Hallows : Feature
{
    private const string HoldersKey = "hallows";

    /// <summary>
    /// Returns the id of each hallow's holder. The first call chooses the holders. Doing so when the world is created
    /// would be slow, because it loads NPC lords in full.
    /// </summary>
    public static JsonObject HoldersIn(Transaction tx, int kingdom)
    {
        var holders = tx.WorldData(HoldersKey).GetOrAdd($"{kingdom}");
        if (holders.Count > 0)
            return holders;
        var lords = tx.Lords.Where("kingdom = @0 AND id >= @1 ORDER BY power DESC, id LIMIT @2 OFFSET @3",
            kingdom, Lords.FirstNpcId, tx.Tables["hallows"].Count,
            tx.Tables["hallow_rules"].Int("first_holder_rank"));
        foreach (var (hallow, lord) in tx.Tables["hallows"].Zip(lords))
            Give(tx.GetPlayer(lord.Id), hallow.Key,
                new JsonObject { ["idu"] = $"{kingdom}", ["u_t"] = 0, ["p_t"] = 0 });
        return holders;
    }

    /// <summary>
    /// Gives the winner the victim's unprotected hallows, except kinds that he already holds. Their cooldowns continue.
    /// </summary>
    public static void Capture(Player winner, Player victim)
    {
        var tx = victim.Tx;
        var held = victim.Data.Tree("lord.hallows.list") ?? [];
        foreach (var (id, record) in held.Where(hallow => hallow.Value.Long("p_t") <= tx.Now
            && !HeldBy(winner).ContainsKey(hallow.Key)).ToList())
        {
            held.Remove(id);
            record!["p_t"] = tx.Now + tx.Tables["hallow_rules"].Long("protection");
            Give(winner, id, record.AsObject());
            EnsureOneWorn(victim);
            foreach (var (lord, mailKey) in ((Player, string)[])[(winner, "report_hallow_won"),
                (victim, "report_hallow_lost")])
            {
                lord.PushValue("lord.hallows");
                Reports.Send(tx, lord.Id, mailKey, winner.Place, "@" + tx.Tables["item"].Text(id + ".name"));
            }
        }
    }

    public static void Wear(Player player, string id)
    {
        var tx = player.Tx;
        var held = HeldBy(player);
        if (held[id] is not { } chosen || chosen.Int("on") == 1 || player.Data.Long("lord.hallows.c_t") > tx.Now)
            throw new RefusalException("msg_impossible_check");
        foreach (var (hallow, record) in held)
            record!["on"] = hallow == id ? 1 : 0;
        player.Data.Set("lord.hallows.c_t", tx.Now + tx.Tables["hallow_rules"].Long("replace_cd"));
        player.Recalculate();
    }

    /// <summary>
    /// Uses or buys items like <see cref="Player.UseOrBuy"/>. A hallow can replace one of them and then has to cool
    /// down.
    /// </summary>
    /// <param name="hallow">The hallow that replaces one item; empty for none.</param>
    public static void UseItems(Player player, string hallow, string item, long count, bool silently = false)
    {
        if (hallow.Length > 0 && count > 0)
        {
            var held = player.Data.Tree("lord.hallows.list")?[hallow];
            var rule = player.Tables["hallows"][hallow];
            if (held.Int("on") != 1 || held.Long("u_t") > player.Now || rule.Text("item") != item)
                throw new RefusalException("msg_impossible_check");
            held!["u_t"] = player.Now + rule.Long("cd");
            player.PushValue("lord.hallows");
            if (--count == 0)
                return;
        }
        player.UseOrBuy(item, count, silently);
    }

    public static string? WornBy(Player player) =>
        player.Data.At("lord.hallows.list").Members().FirstOrDefault(hallow => hallow.Value.Int("on") == 1).Key;

    public override IEnumerable<JsonObject?> Buffs(Player player) => WornBy(player) is { } id
        ? player.Tx.Tables["hallows_effect"][id].Members()
            .Select(entry => new JsonObject(entry.Value.At("effect").Members()
                .Select(effect =>
                    KeyValuePair.Create($"{entry.Value.Int("target_f")}_{effect.Key}", effect.Value?.DeepClone()))))
        : [];

    private static JsonObject HeldBy(Player player) => player.Data.GetOrAdd("lord.hallows.list");

    // Gives a lord a hallow. "idu" in its record is the kingdom that the hallow belongs to.
    private static void Give(Player player, string id, JsonObject record)
    {
        record["on"] = 0;
        HeldBy(player)[id] = record;
        player.Tx.WorldData(HoldersKey).GetOrAdd($"{record.Int("idu")}")[id] = player.Id;
        EnsureOneWorn(player);
    }

    /// <summary>Makes a lord who holds hallows but wears none wear the first, and recalculates his buffs.</summary>
    private static void EnsureOneWorn(Player player)
    {
        if (WornBy(player) is null && HeldBy(player).FirstOrDefault().Value is { } first)
            first["on"] = 1;
        player.Recalculate();
    }
}
