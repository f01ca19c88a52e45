using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    public JsonObject Soldiers => Data.GetOrAdd("soldier_list");

    public JsonObject SoldierRow(string id) =>
        _tables["soldier"][id] as JsonObject ?? throw new RefusalException("msg_impossible_upgrade");

    /// <summary>Adds soldiers at home, or takes them away.</summary>
    public void ChangeSoldiers(string id, long diff)
    {
        if (!Soldiers.ContainsKey(id))
            Enlist(id);
        var soldiers = Soldiers.GetOrAdd(id);
        if (soldiers.Long("curnum") + diff < 0)
            throw new RefusalException("msg_code_1412");
        soldiers["soldier_id"] = id;
        soldiers["sum"] = soldiers.Long("sum") + diff;
        soldiers["curnum"] = soldiers.Long("curnum") + diff;
        foreach (var other in (string[])["hurt", "march", "cnum"])
            soldiers[other] ??= 0;
        RecalculatePower();
    }

    /// <summary>Soldiers leave the city, or come back.</summary>
    public void SendOut(string id, long count)
    {
        var soldiers = Soldiers.GetOrAdd(id);
        if (soldiers.Long("curnum") < count)
            throw new RefusalException("msg_code_1412");
        soldiers["march"] = soldiers.Long("march") + count;
        soldiers["curnum"] = soldiers.Long("curnum") - count;
    }

    /// <summary>
    /// Clients send out the first of the list when a player leaves the choice to them: those are to be the strongest.
    /// </summary>
    private void Enlist(string id)
    {
        Soldiers[id] = new JsonObject();
        foreach (var (kind, soldiers) in Soldiers.OrderByDescending(kind =>
            SoldierRow(kind.Key).Long("strength")).ToList())
        {
            Soldiers.Remove(kind);
            Soldiers[kind] = soldiers;
        }
    }
}
