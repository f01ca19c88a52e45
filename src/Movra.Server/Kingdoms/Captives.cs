using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The lords in a lord's prison strengthen his army, each by his level, which is noted at their captor's.
/// </summary>
internal sealed class Captives : Feature
{
    private const string Held = "captives";

    public static void Add(Player captor, params IEnumerable<Player> prisoners)
    {
        foreach (var prisoner in prisoners)
            captor.ServerData.GetOrAdd(Held)[$"{prisoner.Id}"] = prisoner.Data.Int("lord.lv");
        captor.Recalculate();
    }

    /// <summary>After some are gone.</summary>
    public static void Replace(Player captor, IEnumerable<Player> prisoners)
    {
        captor.ServerData.Remove(Held);
        Add(captor, prisoners);
    }

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        from held in player.ServerData[Held].Amounts()
        from row in player.Tables["kelda_imprison_effect"]
        where held.Amount >= row.Value.Int("imprison_low_lv") && held.Amount <= row.Value.Int("imprison_limit_lv")
        select row.Value.At("effect").Members()
            .ToJsonObject(effect => "10_" + effect.Key, effect => effect.Value!.DeepClone());
}
