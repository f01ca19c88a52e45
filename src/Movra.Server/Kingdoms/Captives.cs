using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives a lord buffs for his armies while he holds prisoners. The buffs depend on the prisoners' levels, which are
/// stored in the captor's server data.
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
        from prisoner in player.ServerData[CaptivesKey].Amounts()
        from row in player.Tables["kelda_imprison_effect"]
        where prisoner.Amount >= row.Value.Int("imprison_low_lv")
            && prisoner.Amount <= row.Value.Int("imprison_limit_lv")
        select row.Value.At("effect").Members()
            .ToJsonObject(effect => "10_" + effect.Key, effect => effect.Value!.DeepClone());
}
