using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Each kingdom has one of each hallow. Seeded lords hold them first; whoever beats a holder's castle takes them.
/// </summary>
internal sealed class Hallows : Feature
{
    private const string Holders = "hallows";

    /// <summary>
    /// The holders by hallow. They are handed out when somebody first asks, since that builds their lords.
    /// </summary>
    public static JsonObject In(Turn turn, int kingdom)
    {
        var holders = turn.Fact(Holders).Need($"{kingdom}");
        if (holders.Count > 0)
            return holders;
        var lords = turn.Lords.Where("kingdom = @0 AND id >= @1 ORDER BY power DESC, id LIMIT @2 OFFSET @3",
            kingdom, Lords.FirstSeeded, turn.Tables["hallows"].Count,
            turn.Tables["hallow_rules"].Int("first_holder_rank"));
        foreach (var (hallow, lord) in turn.Tables["hallows"].Zip(lords))
            Give(turn.PlayerOf(lord.Id), hallow.Key,
                new JsonObject { ["idu"] = $"{kingdom}", ["u_t"] = 0, ["p_t"] = 0 });
        return holders;
    }

    /// <summary>Takes all that are no longer protected. Their special effects go on resting.</summary>
    public static void Capture(Player winner, Player victim)
    {
        var turn = victim.Turn;
        var held = victim.Data.Tree("lord.hallows.list") ?? [];
        foreach (var (id, record) in held.Where(hallow => hallow.Value.Number("p_t") <= turn.Now
            && !HeldBy(winner).ContainsKey(hallow.Key)).ToList())
        {
            held.Remove(id);
            record!["p_t"] = turn.Now + turn.Tables["hallow_rules"].Number("protection");
            Give(winner, id, record.AsObject());
            Settle(victim);
            foreach (var (lord, letter) in ((Player, string)[])[(winner, "report_hallow_won"),
                (victim, "report_hallow_lost")])
            {
                lord.PushValue("lord.hallows");
                Reports.Send(turn, lord.Id, letter, winner.Place, "@" + turn.Tables["item"].Text(id + ".name"));
            }
        }
    }

    public static void Wear(Player player, string id)
    {
        var turn = player.Turn;
        var held = HeldBy(player);
        if (held[id] is not { } chosen || chosen.Int("on") == 1 || player.Data.Number("lord.hallows.c_t") > turn.Now)
            throw new Refusal("msg_impossible_check");
        foreach (var (each, record) in held)
            record!["on"] = each == id ? 1 : 0;
        player.Data.Set("lord.hallows.c_t", turn.Now + turn.Tables["hallow_rules"].Number("replace_cd"));
        player.Recount();
    }

    /// <summary>
    /// Uses items as <see cref="Player.UseOrBuy"/> does, but the named hallow gives the first for nothing, and then
    /// rests.
    /// </summary>
    /// <param name="hallow">Empty for none.</param>
    public static void Use(Player player, string hallow, string item, long count, bool silently = false)
    {
        if (hallow.Length > 0 && count > 0)
        {
            var held = player.Data.Tree("lord.hallows.list")?[hallow];
            var rule = player.Tables["hallows"][hallow];
            if (held.Int("on") != 1 || held.Number("u_t") > player.Now || rule.Text("item") != item)
                throw new Refusal("msg_impossible_check");
            held!["u_t"] = player.Now + rule.Number("cd");
            if (--count == 0)
                return;
        }
        player.UseOrBuy(item, count, silently);
    }

    public static string? WornBy(Player player) =>
        player.Data.At("lord.hallows.list").Members().FirstOrDefault(hallow => hallow.Value.Int("on") == 1).Key;

    public override IEnumerable<JsonObject?> Buffs(Player player) => WornBy(player) is { } id
        ? player.Turn.Tables["hallows_effect"][id].Members()
            .Select(entry => new JsonObject(entry.Value.At("effect").Members()
                .Select(effect =>
                    KeyValuePair.Create($"{entry.Value.Int("target_f")}_{effect.Key}", effect.Value?.DeepClone()))))
        : [];

    private static JsonObject HeldBy(Player player) => player.Data.Need("lord.hallows.list");

    // A hallow's "idu" is the kingdom that it belongs to.
    private static void Give(Player player, string id, JsonObject record)
    {
        record["on"] = 0;
        HeldBy(player)[id] = record;
        player.Turn.Fact(Holders).Need($"{record.Int("idu")}")[id] = player.Id;
        Settle(player);
    }

    /// <summary>Whoever holds any wears one.</summary>
    private static void Settle(Player player)
    {
        if (WornBy(player) is null && HeldBy(player).FirstOrDefault().Value is { } first)
            first["on"] = 1;
        player.Recount();
    }
}
