/*
 * Keeps the player's soldier counts, one record per soldier id: ChangeSoldiers moves "sum" and
 * "curnum" together, while Heal shifts soldiers from "hurt" to "curnum" and leaves "sum" alone.
 */
using System.Text.Json.Nodes;

namespace Movra.Server;

sealed partial class Player
{
    public JsonObject Soldiers => Data.Need("soldier_list");

    public JsonObject SoldierRow(string id) =>
        _tables["soldier"][id] as JsonObject ?? throw new Refusal("msg_impossible_upgrade");

    /// <summary>Adds soldiers at home, or takes them away.</summary>
    public void ChangeSoldiers(string id, long diff)
    {
        var soldiers = Soldiers.Need(id);
        // Checked before the counts are written: with 5 in "curnum", a diff of -6 is refused and
        // -5 leaves 0.
        if (soldiers.Number("curnum") + diff < 0)
            throw new Refusal("msg_code_1412");
        soldiers["soldier_id"] = id;
        soldiers["sum"] = soldiers.Number("sum") + diff;
        soldiers["curnum"] = soldiers.Number("curnum") + diff;
        // Fills in only missing counts, so existing ones survive.
        foreach (var other in (string[])["hurt", "march", "cnum"])
            soldiers[other] ??= 0;
        RecountPower();
    }

    /// <summary>Wounded soldiers are fit again.</summary>
    public void Heal(string id, long count)
    {
        var soldiers = Soldiers.Need(id);
        // A negative count would turn fit soldiers into wounded ones.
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
