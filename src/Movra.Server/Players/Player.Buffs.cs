using System.Text.Json.Nodes;

namespace Movra.Server;

// Buffs: most permanent ones come from buildings, research and crystals, timed ones from items.
internal sealed partial class Player
{
    public double PermanentBuff(string key) => Data.Double("update_buff." + key);

    public double TimedBuff(string key) =>
        Data.At("time_buff." + key) is JsonArray entries
            ? entries.Where(entry => entry.Long("endTime") > _now).Sum(entry => entry.Double("add"))
            : 0;

    public double Buff(string key) => PermanentBuff(key) + TimedBuff(key);

    /// <summary>Returns a cost or time after a buff has reduced it.</summary>
    public float ReduceByBuff(float amount, string buff) => BuffRule.Reduce(amount, GetBuffAsFloat(buff));

    /// <summary>
    /// Returns the sum of the permanent and the timed buff in single precision, as clients calculate it.
    /// </summary>
    public float GetBuffAsFloat(string buff) => (float)TimedBuff(buff) + (float)PermanentBuff(buff);

    /// <summary>Returns the factor of a buff that the player received at login; 1 without such a buff.</summary>
    public float LoginFactor(string key) =>
        Data.Tree("login_buff." + key) is { } buff && buff.Long("end_time") > _now
        && buff.Double("add") is not 0 and var factor
            ? (float)factor
            : 1;

    /// <summary>Starts a timed buff, or replaces the active one with the same key.</summary>
    public void SetTimedBuff(string key, double add, long end)
    {
        EndTimedBuff(key);
        Data.Set("time_buff." + key,
            new JsonArray(new JsonObject { ["add"] = add, ["startTime"] = _now, ["endTime"] = end }));
        _changedSections.Add("time_buff");
    }

    /// <summary>Ends a timed buff. What it has added to the buildings' production stays there.</summary>
    public void EndTimedBuff(string key)
    {
        ChangeBuffs(() => Data.Drop("time_buff." + key));
        _changedSections.Add("time_buff");
    }

    private void EndTimedBuffs()
    {
        foreach (var (key, _) in Data["time_buff"].Members().Where(buff => TimedBuff(buff.Key) == 0).ToList())
            EndTimedBuff(key);
    }

    private void RecalculateBuffs()
    {
        var sum = new JsonObject();
        foreach (var (slotId, building) in Buildings)
            Add(BuildingRow(building.Text("build_id"), FinishedLevel(slotId)).Tree("effect"));
        var institute = new Institute(this);
        foreach (var (tech, _) in Data.GetOrAdd("techView.tech"))
            Add(institute.RowsOf(tech).Tree($"{institute.FinishedLevel(tech)}.effect"));
        foreach (var crystal in Data["crystal"]!.AsArray())
            foreach (var (effect, value) in _tables["kelda_crystal"].At($"{crystal}.1.effect").Members())
                Add(new JsonObject { ["10_" + effect] = value!.DeepClone() });
        foreach (var buffs in Feature.All.SelectMany(feature => feature.Buffs(this)))
            Add(buffs);
        ChangeBuffs(() => Data["update_buff"] = sum);
        _changedSections.Add("update_buff");

        void Add(JsonObject? effects)
        {
            // Skips effects that aren't buffs. The key of a buff begins with a number, as in "10_spd_build".
            foreach (var (key, value) in effects ?? [])
                if (char.IsAsciiDigit(key[0]))
                    sum[key] = Math.Round(sum.Double(key) + effects.Double(key), 4);
        }
    }
}
