using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives new players their equipment and mount. Adds the buffs and power of the lord's equipment, mounts, suits and
/// clothes.
/// </summary>
internal sealed class LordFeature : Feature
{
    /// <summary>The power that a buff of 100 % adds.</summary>
    private const int PowerPerBuff = 10_000;

    /// <summary>
    /// Returns the buffs of equipment, gems, suits, mounts and clothes, each in an object of its own.
    /// </summary>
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
            armoury.Equip(armoury.Add(id!.ToString()));
        foreach (var id in stage["lord_carried"] as JsonArray ?? [])
            armoury.Add(id!.ToString());
        if (stage.Int("mount") is > 0 and var grade)
        {
            player.Data.Set("Rideview.grade", grade);
            new Stable(player).RideNormal(grade);
        }
        // Estimates the past deeds of an NPC, because nothing was counted before he was first loaded.
        foreach (var (deed, countPerLevel) in stage["deeds"].Amounts())
            player.ServerData.Set($"tally.{Player.AllTime}.{deed}",
                countPerLevel * stage.Int("lord_level") * (50 + player.Id * 37 % 100) / 100);
    }

    public override void CatchUp(Player player)
    {
        var lord = player.Data.GetOrAdd("lord");
        lord["fashion"] ??= player.Tables["kelda_fashion_FB"].FirstOrDefault().Key;
        player.Data.GetOrAdd("Rideview");
        // Raises the experience to what the lord's level requires, because clients calculate the level from it. A lord
        // may have been created with a level but no experience.
        lord["exp"] = Math.Max(lord.Long("exp"), player.Tables["lord_exp"].Long(lord.Text("lv")));
        new TalentPages(player).AddEarnedPoints();
    }

    public override IEnumerable<JsonObject?> Buffs(Player player) => OwnBuffs(player);

    public override long Power(Player player) =>
        (long)Math.Round(PowerPerBuff * OwnBuffs(player).Sum(buff => buff.Double(buff.First().Key)));

    /// <summary>Counts the equipped pieces that have at least the given quality, or all if none is given.</summary>
    [Measure]
    private static long LordPieces(Player player, string quality) =>
        new Armoury(player).EquippedPieces.Count(
            piece => player.Tables["item"].Int(
                piece.Value.Text("id") + ".quality") >= (quality == "" ? 0 : int.Parse(quality)));
}
