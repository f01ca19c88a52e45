using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The altar blesses a lord's armies for a while after he has executed a prisoner.</summary>
internal sealed class AltarFeature : Feature
{
    private const string Altar = "B16";

    /// <summary>Pairs each effect of the altar with the buff whose size it determines during a blessing.</summary>
    private static readonly (string Effect, string Buff)[] s_blessingBuffs =
        [("atk_p", "10_atk_a"), ("def_a", "10_def_a"), ("hp", "10_hp"), ("spd_march", "10_spd_march")];

    public static void Bless(Player player)
    {
        if (player.HighestLevel(Altar) < 1)
            return;
        var seconds = (long)(player.Tables["kelda_rule"].Long("bless_time") * (1 + player.Buff("10_bless_time")));
        player.ServerData["blessing"] =
            new JsonObject { ["startTime"] = player.Now, ["endTime"] = player.Now + seconds };
        player.Recalculate();
    }

    public override void CatchUp(Player player)
    {
        if (player.ServerData.Long("blessing.endTime") <= player.Now && player.ServerData.Remove("blessing"))
            player.Recalculate();
    }

    public override IEnumerable<long> EndTimes(Player player) => [player.ServerData.Long("blessing.endTime")];

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        !player.ServerData.ContainsKey("blessing") ? [] : s_blessingBuffs.Select(
            blessing => new JsonObject { [blessing.Buff] = player.BuildingRow(Altar, player.HighestLevel(Altar))
                .Double("effect." + blessing.Effect) });
}
