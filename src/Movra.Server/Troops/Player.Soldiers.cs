using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    public JsonObject Soldiers => Data.GetOrAdd("soldier_list");

    public JsonObject SoldierRow(string id) =>
        _tables["soldier"][id] as JsonObject ?? throw new RefusalException("msg_impossible_upgrade");

    /// <summary>Adds soldiers in the city, or removes them if the difference is negative.</summary>
    public void ChangeSoldiers(string id, long diff)
    {
        if (!Soldiers.ContainsKey(id))
            AddSoldierKind(id);
        var soldiers = Soldiers.GetOrAdd(id);
        if (soldiers.Long("curnum") + diff < 0)
            throw new RefusalException("msg_code_1412");
        soldiers["soldier_id"] = id;
        soldiers["sum"] = soldiers.Long("sum") + diff;
        soldiers["curnum"] = soldiers.Long("curnum") + diff;
        foreach (var key in (string[])["hurt", "march", "cnum"])
            soldiers[key] ??= 0;
        RecalculatePower();
    }

    /// <summary>Sends soldiers out of the city, or brings them back if the count is negative.</summary>
    public void SendOutSoldiers(string id, long count)
    {
        var soldiers = Soldiers.GetOrAdd(id);
        if (soldiers.Long("curnum") < count)
            throw new RefusalException("msg_code_1412");
        soldiers["march"] = soldiers.Long("march") + count;
        soldiers["curnum"] = soldiers.Long("curnum") - count;
    }

    /// <summary>
    /// Adds a kind of soldiers to the list and sorts it by strength. Clients send out the first ones in the list if the
    /// player leaves the choice to them.
    /// </summary>
    private void AddSoldierKind(string id)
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
