using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The timed buffs that items have given to the whole city.</summary>
internal sealed class CityBuffs(Player player)
{
    /// <summary>The active buffs, by the items that gave them. Reading this property removes expired buffs.</summary>
    public JsonObject ActiveBuffs
    {
        get
        {
            var buffs = player.Data.GetOrAdd("mainCityBuff.buff_info");
            foreach (var expired in buffs.Where(buff => buff.Value.Long("endTime") <= player.Now)
                .Select(buff => buff.Key).ToList())
                buffs.Remove(expired);
            return buffs;
        }
    }

    public void Add(string item, long end) =>
        ActiveBuffs[item] = new JsonObject { ["startTime"] = player.Now, ["endTime"] = end };

    /// <summary>Starts the buffs of an item, and ends active buffs that can't be combined with them.</summary>
    public void Start(string item)
    {
        var row = player.Tables["item"].Tree(item);
        var activeBuffs = ActiveBuffs;
        if (row.Tree("buff") is not { } buffs)
            throw new RefusalException("msg_use_failed");
        if (buffs.ContainsKey(Protection.Shield))
            new WarFever(player).RefuseIfOn();
        foreach (var other in activeBuffs.Select(buff => buff.Key).Where(other => Excludes(item, other)).ToList())
        {
            activeBuffs.Remove(other);
            foreach (var (key, _) in BuffsOf(other).Members())
                player.EndTimedBuff(key);
        }

        var end = player.Now + row.Long("time");
        Add(item, end);
        foreach (var (key, _) in buffs)
            player.SetTimedBuff(key, buffs.Double(key), end);
    }

    /// <summary>
    /// Removes all items that gave a certain buff from the list. Called when the buff has ended early.
    /// </summary>
    public void RemoveItemsOf(string buff)
    {
        var activeBuffs = ActiveBuffs;
        foreach (var (item, _) in activeBuffs.Where(entry => BuffsOf(entry.Key)?[buff] != null).ToList())
            activeBuffs.Remove(item);
    }

    public void CatchUp()
    {
        if (player.Data["mainCityBuff"] == null
            || player.Data.GetOrAdd("mainCityBuff.buff_info").Count is var before && ActiveBuffs.Count == before)
            return;
        player.PushValue("mainCityBuff.buff_info");
    }

    private JsonNode? BuffsOf(string item) => player.Tables["item"].At(item + ".buff");

    /// <summary>
    /// Whether two items exclude each other: they give different sizes of the same buff, or both strengthen the army.
    /// </summary>
    private bool Excludes(string item, string other)
    {
        const string army = "increase2";
        return item.Split('_')[0] == other.Split('_')[0] || Section(item) == army && Section(other) == army;

        string Section(string id) => player.Tables["kelda_increase"]
            .SelectMany(section => section.Value.Members()).SelectMany(entry => entry.Value.Members())
            .FirstOrDefault(row => row.Value.Text("item") == id).Value.Text("type_key");
    }
}
