namespace Movra.Server;

/// <summary>
/// All hospitals of a city together. Soldiers who are wounded in a battle survive if there is a free bed.
/// </summary>
internal sealed class Hospital(Player player)
{
    public const string BuildingType = "B17";

    public long Beds => player.Buildings.Where(building => building.Value.Text("build_id") == BuildingType)
        .Sum(building => (long)BuffRule.Capacity(
            player.CurrentBuildingRow(building.Key).Long("effect.contain_ws_num"),
            (float)player.PermanentBuff("10_contain_ws_s")));

    public long FreeBeds => Math.Max(0, Beds - player.Soldiers.Sum(kind => kind.Value.Long("hurt")));

    /// <summary>Makes wounded soldiers fit to fight again.</summary>
    public void Heal(string id, long count)
    {
        var soldiers = player.Soldiers.GetOrAdd(id);
        if (count < 0 || soldiers.Long("hurt") < count)
            throw new RefusalException("msg_code_1412");
        soldiers["hurt"] = soldiers.Long("hurt") - count;
        soldiers["curnum"] = soldiers.Long("curnum") + count;
        soldiers["cnum"] = 0;
        player.RecalculatePower();
        // Doesn't report the new power, because clients add the power of the healed soldiers themselves.
        player.MarkReported("lord_sword");
    }
}
