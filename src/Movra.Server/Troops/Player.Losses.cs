namespace Movra.Server;

// Losses: the soldiers whom the player has for a battle, and what happens to those who fall.
internal sealed partial class Player
{
    /// <summary>The soldiers in the city who are fit to fight, without those who hide in the refuge.</summary>
    public List<(string Id, long Amount)> SoldiersAtHome =>
        [.. Soldiers.Select(kind => (kind.Key, Amount: kind.Value.Long("curnum"))).Where(kind => kind.Amount > 0)];

    /// <summary>
    /// Applies a battle's losses. Soldiers are wounded while the hospitals have room, the highest tiers first. The
    /// others die, and their souls go to the church.
    /// </summary>
    /// <param name="areAway">Whether the soldiers were sent out. The caller then brings only the survivors back, with
    /// <see cref="SendOutSoldiers"/>.</param>
    public List<(string Id, long Wounded, long Dead)> LoseSoldiers(
        IEnumerable<(string Id, long Amount)> losses, bool areAway)
    {
        var freeBeds = new Hospital(this).FreeBeds;
        var countKey = areAway ? "march" : "curnum";
        var fallen = new List<(string Id, long Wounded, long Dead)>();
        foreach (var (id, amount) in losses.OrderByDescending(loss => SoldierRow(loss.Id).Int("grade")).ToList())
        {
            var lost = Math.Min(amount, Soldiers.Long($"{id}.{countKey}"));
            if (lost <= 0)
                continue;
            var soldiers = Soldiers.GetOrAdd(id);
            var wounded = Math.Min(lost, freeBeds);
            freeBeds -= wounded;
            soldiers[countKey] = soldiers.Long(countKey) - lost;
            soldiers["hurt"] = soldiers.Long("hurt") + wounded;
            soldiers["sum"] = soldiers.Long("sum") - (lost - wounded);
            fallen.Add((id, wounded, lost - wounded));
        }
        if (!areAway && fallen.Count > 0)
            new Offers(this).OpenAfterDefeat(Offers.Recovery);
        new Church(this).KeepSouls(fallen.Select(kind => (kind.Id, kind.Dead)));
        MarkChanged("soldier_list");
        RecalculatePower();
        return fallen;
    }
}
