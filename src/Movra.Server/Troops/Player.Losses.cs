namespace Movra.Server;

/// <summary>What a battle asks of a player's troops, and what it does to them.</summary>
internal sealed partial class Player
{
    /// <summary>The soldiers who stand in the city, fit to fight. Those in the refuge count as away.</summary>
    public List<(string Id, long Amount)> SoldiersAtHome =>
        [.. Soldiers.Select(kind => (kind.Key, Amount: kind.Value.Long("curnum"))).Where(kind => kind.Amount > 0)];

    /// <summary>
    /// Soldiers fall: they are wounded while the hospitals have room, the highest tiers first; the others die, and
    /// leave their souls to the church.
    /// </summary>
    /// <param name="areAway">
    /// They were sent out; only the survivors are to be brought back by <see cref="SendOut"/>.
    /// </param>
    public List<(string Id, long Wounded, long Dead)> LoseSoldiers(
        IEnumerable<(string Id, long Amount)> losses, bool areAway)
    {
        var room = new Hospital(this).FreeBeds;
        var place = areAway ? "march" : "curnum";
        var fallen = new List<(string Id, long Wounded, long Dead)>();
        foreach (var (id, amount) in losses.OrderByDescending(loss => SoldierRow(loss.Id).Int("grade")).ToList())
        {
            var lost = Math.Min(amount, Soldiers.Long($"{id}.{place}"));
            if (lost <= 0)
                continue;
            var soldiers = Soldiers.GetOrAdd(id);
            var wounded = Math.Min(lost, room);
            room -= wounded;
            soldiers[place] = soldiers.Long(place) - lost;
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
