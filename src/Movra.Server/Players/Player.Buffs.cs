using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Buffs: permanent ones come from buildings and research, timed ones from items.</summary>
sealed partial class Player
{
    public double PermanentBuff(string key) => Data.Real("update_buff." + key);

    public double TimedBuff(string key) =>
        Data.At("time_buff." + key) is JsonArray entries ? entries.Where(entry => entry.Number("endTime") > _now).Sum(entry => entry.Real("add")) : 0;

    public double Buff(string key) => PermanentBuff(key) + TimedBuff(key);

    /// <summary>Sets a timed buff, in place of the one that runs.</summary>
    public void SetTimedBuff(string key, double add, long end)
    {
        Data.Set("time_buff." + key, new JsonArray(new JsonObject { ["add"] = add, ["endTime"] = end }));
        _touched.Add("time_buff");
    }

    public void EndTimedBuff(string key)
    {
        Data.Drop("time_buff." + key);
        _touched.Add("time_buff");
    }

    void RecountBuffs()
    {
        var sum = new JsonObject();
        foreach (var (idu, building) in Buildings)
            Add(Level(building.Text("build_id"), FinishedLevel(idu)).Tree("effect"));
        foreach (var (tech, _) in Data.Need("techView.tech"))
            Add(Technology(tech).Tree($"{FinishedTech(tech)}.effect"));
        Data["update_buff"] = sum;
        _touched.Add("update_buff");

        void Add(JsonObject? effects)
        {
            // Buffs are named by what they apply to, a number: "10_spd_build".
            foreach (var (key, value) in effects ?? [])
                if (char.IsAsciiDigit(key[0]))
                    sum[key] = Math.Round(sum.Real(key) + effects.Real(key), 4);
        }
    }
}
