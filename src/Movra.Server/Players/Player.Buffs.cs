using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Buffs: permanent ones come from buildings, research and crystals, timed ones from items.</summary>
internal sealed partial class Player
{
    public double PermanentBuff(string key) => Data.Real("update_buff." + key);

    public double TimedBuff(string key) =>
        Data.At("time_buff." + key) is JsonArray entries
            ? entries.Where(entry => entry.Number("endTime") > _now).Sum(entry => entry.Real("add"))
            : 0;

    public double Buff(string key) => PermanentBuff(key) + TimedBuff(key);

    /// <summary>A cost or time under a buff that lowers it.</summary>
    public float Lowered(float amount, string buff) => BuffRule.Lowered(amount, Single(buff));

    /// <summary>A buff in single precision, in which clients work.</summary>
    public float Single(string buff) => (float)TimedBuff(buff) + (float)PermanentBuff(buff);

    /// <summary>The factor of a buff that came with signing in; 1 without it.</summary>
    public float LoginFactor(string key) =>
        Data.Tree("login_buff." + key) is { } buff && buff.Number("end_time") > _now && buff.Real("add") is not 0 and var factor
            ? (float)factor
            : 1;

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

    private void EndBuffs()
    {
        foreach (var (key, _) in Data["time_buff"].Members().Where(buff => TimedBuff(buff.Key) == 0).ToList())
            EndTimedBuff(key);
        if (Data["mainCityBuff"] == null || Data.Need("mainCityBuff.buff_info").Count is var before && ItemBuffs().Count == before)
            return;
        PushValue("mainCityBuff.buff_info");
    }

    /// <summary>The running city buffs by the item that gave them.</summary>
    public JsonObject ItemBuffs()
    {
        var buffs = Data.Need("mainCityBuff.buff_info");
        foreach (var over in buffs.Where(buff => buff.Value.Number("endTime") <= _now).Select(buff => buff.Key).ToList())
            buffs.Remove(over);
        return buffs;
    }

    public void ListItemBuff(string item, long end) =>
        ItemBuffs()[item] = new JsonObject { ["startTime"] = _now, ["endTime"] = end };

    /// <summary>Starts an item's city buff, in place of those it doesn't go with.</summary>
    public void StartItemBuff(string item)
    {
        var row = _tables["item"].Tree(item);
        var running = ItemBuffs();
        if (row.Tree("buff") is not { } buffs)
            throw new Refusal("msg_use_failed");
        if (buffs.ContainsKey(Shield))
            NeedCalm();
        foreach (var other in running.Select(buff => buff.Key).Where(other => Excludes(item, other)).ToList())
        {
            running.Remove(other);
            foreach (var (key, _) in _tables["item"].At(other + ".buff").Members())
                EndTimedBuff(key);
        }

        var end = _now + row.Number("time");
        ListItemBuff(item, end);
        foreach (var (key, _) in buffs)
            SetTimedBuff(key, buffs.Real(key), end);
    }

    /// <summary>Two sizes of one buff exclude each other, and so do all of the army.</summary>
    private bool Excludes(string item, string other)
    {
        const string army = "increase2";
        return item.Split('_')[0] == other.Split('_')[0] || Section(item) == army && Section(other) == army;

        string Section(string id) => _tables["kelda_increase"]
            .SelectMany(section => section.Value.Members()).SelectMany(entry => entry.Value.Members())
            .FirstOrDefault(row => row.Value.Text("item") == id).Value.Text("type_key");
    }

    private void RecountBuffs()
    {
        var sum = new JsonObject();
        foreach (var (idu, building) in Buildings)
            Add(Level(building.Text("build_id"), FinishedLevel(idu)).Tree("effect"));
        var institute = new Institute(this);
        foreach (var (tech, _) in Data.Need("techView.tech"))
            Add(institute.RowsOf(tech).Tree($"{institute.FinishedLevel(tech)}.effect"));
        foreach (var crystal in Data["crystal"]!.AsArray())
            foreach (var (effect, value) in _tables["kelda_crystal"].At($"{crystal}.1.effect").Members())
                Add(new JsonObject { ["10_" + effect] = value!.DeepClone() });
        foreach (var buffs in Feature.All.SelectMany(feature => feature.Buffs(this)))
            Add(buffs);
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
