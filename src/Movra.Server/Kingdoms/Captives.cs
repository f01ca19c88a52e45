using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives a captor army buffs for the lords in his prison, depending on each prisoner's level. The captor's server data
/// stores these levels.
/// </summary>
internal sealed class Captives : Feature
{
    private const string CaptivesKey = "captives";

    public static void Add(Player captor, params IEnumerable<Player> prisoners)
    {
        foreach (var prisoner in prisoners)
            captor.ServerData.GetOrAdd(CaptivesKey)[$"{prisoner.Id}"] = prisoner.Data.Int("lord.lv");
        captor.Recalculate();
    }

    /// <summary>Replaces the stored prisoners, for example after some have been released.</summary>
    public static void Replace(Player captor, IEnumerable<Player> prisoners)
    {
        captor.ServerData.Remove(CaptivesKey);
        Add(captor, prisoners);
    }

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        from held in player.ServerData[CaptivesKey].Amounts()
        from row in player.Tables["kelda_imprison_effect"]
        where held.Amount >= row.Value.Int("imprison_low_lv") && held.Amount <= row.Value.Int("imprison_limit_lv")
        select row.Value.At("effect").Members()
            .ToJsonObject(effect => "10_" + effect.Key, effect => effect.Value!.DeepClone());
}
