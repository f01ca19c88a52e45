using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What the lord wears, rides and collects: its share in his making, buffs and power.</summary>
internal sealed class LordFeature : Feature
{
    /// <summary>The power that a buff of one hundred per cent is worth.</summary>
    private const int PowerOfBuff = 10_000;

    /// <summary>The buffs of equipment, gems, suits, mounts and clothes, one by one.</summary>
    public static IEnumerable<JsonObject> OwnBuffs(Player player) =>
        from row in new Armoury(player).Effects.Concat(new Suits(player).Effects)
            .Concat(new Stable(player).Effects).Concat(new Wardrobe(player).Effects)
        from entry in row.Members()
        from effect in entry.Value.At("effect").Members()
        select new JsonObject { [$"{entry.Value.Int("target_f")}_{effect.Key}"] = effect.Value!.DeepClone() };

    public override void InitializePlayer(Player player, JsonObject stage)
    {
        var armoury = new Armoury(player);
        foreach (var id in stage["lord_worn"] as JsonArray ?? [])
            armoury.PutOn(armoury.Add(id!.ToString()));
        foreach (var id in stage["lord_carried"] as JsonArray ?? [])
            armoury.Add(id!.ToString());
        if (stage.Int("mount") is > 0 and var grade)
        {
            player.Data.Set("Rideview.grade", grade);
            new Stable(player).RideNormal(grade);
        }
        // Nobody has counted what a seeded lord did before he was first looked at.
        foreach (var (deed, eachLevel) in stage["deeds"].Amounts())
            player.ServerData.Set($"tally.{Player.AllTime}.{deed}",
                eachLevel * stage.Int("lord_level") * (50 + player.Id * 37 % 100) / 100);
    }

    public override void CatchUp(Player player)
    {
        var lord = player.Data.GetOrAdd("lord");
        lord["fashion"] ??= player.Tables["kelda_fashion_FB"].FirstOrDefault().Key;
        player.Data.GetOrAdd("Rideview");
        // Clients work the level out from the experience, so a level that was given needs its experience too.
        lord["exp"] = Math.Max(lord.Long("exp"), player.Tables["lord_exp"].Long(lord.Text("lv")));
        new GeniusPages(player).Earn();
    }

    public override IEnumerable<JsonObject?> Buffs(Player player) => OwnBuffs(player);

    public override long Power(Player player) =>
        (long)Math.Round(PowerOfBuff * OwnBuffs(player).Sum(buff => buff.Double(buff.First().Key)));

    /// <summary>How many worn pieces are at least of the quality that the target names.</summary>
    [Measure]
    private static long LordPieces(Player player, string quality) =>
        new Armoury(player).Worn.Count(
            piece => player.Tables["item"].Int(
                piece.Value.Text("id") + ".quality") >= (quality == "" ? 0 : int.Parse(quality)));
}
