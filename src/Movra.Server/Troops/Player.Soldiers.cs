using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

internal sealed partial class Player
{
    public JsonObject Soldiers => Data.Need("soldier_list");

    public JsonObject SoldierRow(string id) =>
        _tables["soldier"][id] as JsonObject ?? throw new Refusal("msg_impossible_upgrade");

    /// <summary>Adds soldiers at home, or takes them away.</summary>
    public void ChangeSoldiers(string id, long diff)
    {
        if (!Soldiers.ContainsKey(id))
            Enlist(id);
        var soldiers = Soldiers.Need(id);
        if (soldiers.Number("curnum") + diff < 0)
            throw new Refusal("msg_code_1412");
        soldiers["soldier_id"] = id;
        soldiers["sum"] = soldiers.Number("sum") + diff;
        soldiers["curnum"] = soldiers.Number("curnum") + diff;
        foreach (var other in (string[])["hurt", "march", "cnum"])
            soldiers[other] ??= 0;
        RecountPower();
    }

    /// <summary>Sends soldiers into the refuge, and the lord if it is above 0.</summary>
    public void Hide(IReadOnlyCollection<(string Id, long Amount)> soldiers, int lord, string time, long seconds)
    {
        foreach (var (id, count) in soldiers)
            SendOut(id, count);
        Data["shelter_data"] = new JsonObject
        {
            ["soldier"] = soldiers.ToTree(),
            ["lord"] = lord,
            ["time_id"] = time,
            ["end_time"] = _now + seconds,
        };
        if (lord > 0 && Lord == LordState.Normal)
            Lord = LordState.Shelter;
    }

    /// <summary>Brings the hidden home.</summary>
    public void EndHiding()
    {
        foreach (var (id, count) in Data.At("shelter_data.soldier").Amounts())
            SendOut(id, -count);
        Data.Remove("shelter_data");
        if (Lord == LordState.Shelter)
            Lord = LordState.Normal;
    }

    /// <summary>Soldiers leave the city, or come back.</summary>
    public void SendOut(string id, long count)
    {
        var soldiers = Soldiers.Need(id);
        if (soldiers.Number("curnum") < count)
            throw new Refusal("msg_code_1412");
        soldiers["march"] = soldiers.Number("march") + count;
        soldiers["curnum"] = soldiers.Number("curnum") - count;
    }

    /// <summary>Clients send out the first of the list when a player leaves the choice to them: those are to be the strongest.</summary>
    private void Enlist(string id)
    {
        Soldiers[id] = new JsonObject();
        foreach (var (kind, soldiers) in Soldiers.OrderByDescending(kind => SoldierRow(kind.Key).Number("strength")).ToList())
        {
            Soldiers.Remove(kind);
            Soldiers[kind] = soldiers;
        }
    }

    private void FinishHiding()
    {
        if (Data["shelter_data"] is not { } hidden || hidden.Number("end_time") > _now)
            return;
        EndHiding();
        TellOf(new Army([.. hidden["soldier"].Amounts()], [], HasLord: true), Leg.Ended);
        PushValue("shelter_data");
    }

    /// <summary>Wounded soldiers are fit again.</summary>
    public void Heal(string id, long count)
    {
        var soldiers = Soldiers.Need(id);
        if (count < 0 || soldiers.Number("hurt") < count)
            throw new Refusal("msg_code_1412");
        soldiers["hurt"] = soldiers.Number("hurt") - count;
        soldiers["curnum"] = soldiers.Number("curnum") + count;
        soldiers["cnum"] = 0;
        RecountPower();
        // Clients raise the power of the healed by themselves.
        _touched.Remove("lord_sword");
    }
}
