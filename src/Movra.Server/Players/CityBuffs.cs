using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The timed buffs that items have given to the whole city.</summary>
internal sealed class CityBuffs(Player player)
{
    /// <summary>
    /// The start and end times of the active buffs, by the id of the item that started them. Reading this property
    /// removes expired buffs.
    /// </summary>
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

    public void Add(string item, long endTime) =>
        ActiveBuffs[item] = new JsonObject { ["startTime"] = player.Now, ["endTime"] = endTime };

    /// <summary>Starts the buffs of an item, and ends active buffs that can't be combined with them.</summary>
    public void Start(string item)
    {
        var row = player.Tables["item"].Tree(item);
        var activeBuffs = ActiveBuffs;
        if (row.Tree("buff") is not { } buffs)
            throw new RefusalException("msg_use_failed");
        if (buffs.ContainsKey(Protection.Shield))
            new WarFever(player).RefuseIfOn();
        foreach (var otherItem in activeBuffs.Select(buff => buff.Key).Where(otherItem => Excludes(item, otherItem))
            .ToList())
        {
            activeBuffs.Remove(otherItem);
            foreach (var (key, _) in BuffsOf(otherItem).Members())
                player.EndTimedBuff(key);
        }

        var endTime = player.Now + row.Long("time");
        Add(item, endTime);
        foreach (var (key, _) in buffs)
            player.SetTimedBuff(key, buffs.Double(key), endTime);
    }

    /// <summary>
    /// Removes the times of all items that give a certain buff. Called when this buff has been ended early.
    /// </summary>
    public void RemoveItemsOf(string buff)
    {
        var activeBuffs = ActiveBuffs;
        foreach (var (item, _) in activeBuffs.Where(entry => BuffsOf(entry.Key)?[buff] != null).ToList())
            activeBuffs.Remove(item);
    }

    public void RemoveExpired()
    {
        if (player.Data["mainCityBuff"] == null
            || player.Data.GetOrAdd("mainCityBuff.buff_info").Count is var countBefore
            && ActiveBuffs.Count == countBefore)
            return;
        player.PushValue("mainCityBuff.buff_info");
    }

    private JsonNode? BuffsOf(string item) => player.Tables["item"].At(item + ".buff");

    /// <summary>
    /// Whether the buffs of two items can't run together. This is so if the items only differ in strength or duration,
    /// or if both are in the army's section of the table "kelda_increase".
    /// </summary>
    private bool Excludes(string item, string otherItem)
    {
        const string army = "increase2";
        return item.Split('_')[0] == otherItem.Split('_')[0] || Section(item) == army && Section(otherItem) == army;

        string Section(string id) => player.Tables["kelda_increase"]
            .SelectMany(section => section.Value.Members()).SelectMany(entry => entry.Value.Members())
            .FirstOrDefault(row => row.Value.Text("item") == id).Value.Text("type_key");
    }
}
