using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The lords in a lord's prison strengthen his army, each by his level. They are noted at their captor's, until they escape.</summary>
internal sealed class Captives : Feature
{
    private const string Held = "captives";

    public static void Add(Player captor, params IEnumerable<Player> prisoners)
    {
        foreach (var prisoner in prisoners)
            captor.Own.Need(Held)[$"{prisoner.Id}"] =
                new JsonObject { ["lv"] = prisoner.Data.Int("lord.lv"), ["endTime"] = prisoner.EndOfCaptivity };
        captor.Recount();
    }

    /// <summary>After some were set free or have died.</summary>
    public static void Replace(Player captor, List<Player> prisoners)
    {
        captor.Own.Remove(Held);
        Add(captor, prisoners);
    }

    public override void CatchUp(Player player)
    {
        var gone = player.Own[Held].Members().Where(held => held.Value.Number("endTime") <= player.Now).Select(held => held.Key).ToList();
        gone.ForEach(held => player.Own.Need(Held).Remove(held));
        if (gone.Count > 0)
            player.Recount();
    }

    public override IEnumerable<long> Ends(Player player) =>
        player.Own[Held].Members().Select(static held => held.Value.Number("endTime"));

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        from held in player.Own[Held].Members()
        let level = held.Value.Int("lv")
        from row in player.Tables["kelda_imprison_effect"]
        where level >= row.Value.Int("imprison_low_lv") && level <= row.Value.Int("imprison_limit_lv")
        select row.Value.At("effect").Members().Keyed(effect => "10_" + effect.Key, effect => effect.Value!.DeepClone());
}
