using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The altar blesses a lord's armies for a while after he has executed a prisoner.</summary>
internal sealed class AltarFeature : Feature
{
    private const string Altar = "B16";

    /// <summary>The buffs of a blessing, by the altar's effect that tells their size.</summary>
    private static readonly (string Effect, string Buff)[] s_gifts =
        [("atk_p", "10_atk_a"), ("def_a", "10_def_a"), ("hp", "10_hp"), ("spd_march", "10_spd_march")];

    public static void Bless(Player player)
    {
        if (player.BestLevel(Altar) < 1)
            return;
        var seconds = (long)(player.Tables["kelda_rule"].Number("bless_time") * (1 + player.Buff("10_bless_time")));
        player.Own["blessing"] = new JsonObject { ["startTime"] = player.Now, ["endTime"] = player.Now + seconds };
        player.Recount();
    }

    public override void CatchUp(Player player)
    {
        if (player.Own.Number("blessing.endTime") <= player.Now && player.Own.Remove("blessing"))
            player.Recount();
    }

    public override IEnumerable<long> Ends(Player player) => [player.Own.Number("blessing.endTime")];

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        !player.Own.ContainsKey("blessing") ? [] : s_gifts.Select(
            gift => new JsonObject { [gift.Buff] = player.Level(Altar, player.BestLevel(Altar))
                .Real("effect." + gift.Effect) });
}
