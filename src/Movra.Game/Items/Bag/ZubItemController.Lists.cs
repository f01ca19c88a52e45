namespace Movra.Game;

// Items by their type, as rows of the table "item".
public partial class ZubItemController
{
    private static JsonTree ItemTable => ConfigManager.GetConfig("item") ?? JsonTree.Empty;

    /// <summary>
    /// The owned items of a type. What the player's hallow gives for nothing comes first, owned or not.
    /// </summary>
    public List<JsonTree> GetBagItemsByType(int itemType, Predicate<JsonTree>? Select = null) =>
        WithFreeItem(itemType, Owned().Where(row => row.GetInt("type") == itemType && Select?.Invoke(row) != false));

    /// <summary>The items of a type that are owned or can be bought on the spot; the free one first.</summary>
    public List<JsonTree> GetItemsByTypeForUse(int itemType) => WithFreeItem(
        itemType, GetItemsByType(itemType)
            .Where(row => row.GetInt("quick_buy") != 0 || GetItemCount(row.GetString("id")) > 0));

    /// <summary>An item of the bag with its count; null when it isn't there.</summary>
    /// <param name="with_cfg">The item's configuration stands behind it.</param>
    public JsonTree? GetItemFormBag(string item_id, bool with_cfg)
    {
        if (Store.GetSubJsonTree(BagPath) is not { } bag || !bag.ContainsKey(item_id))
            return null;
        var item = JsonTree.Create("id", item_id, "count", bag.GetInt(item_id));
        if (!with_cfg)
            return item;
        item.prototype = GetItemCfg(item_id);
        if (item.prototype is not null)
            return item;
        Log.Error("unknow item id:" + item_id);
        return null;
    }

    public List<string> GetItemIDsByType(int itemType) =>
        [.. ItemTable.Where(row => IsOfType(row.Value, itemType)).Select(row => row.Key)];

    /// <summary>All items of a type, owned or not.</summary>
    public List<JsonTree> GetItemsByType(int itemType) =>
        [.. ItemTable.Where(row => IsOfType(row.Value, itemType)).Select(row => (JsonTree)row.Value!)];

    /// <summary>The owned materials for lord's equipment: the best first, each quality in its own order.</summary>
    public List<JsonTree> GetLordEqMaterial() =>
        [.. Owned(enItemType.LORD_EQ_MATERIAL).OrderByDescending(row => row.GetInt("quality"))
            .ThenBy(row => row.GetInt("sort"))];

    /// <summary>How many kinds of lord's equipment are owned that need at least a level.</summary>
    public int GetLordEquipNumByLv(int lv) =>
        Owned(enItemType.EQUIPMENT_LORD).Count(row => row.GetInt("effect.need_lordlv") >= lv);

    public int GetLordEquipNumByQuality(int quality) =>
        Owned(enItemType.EQUIPMENT_LORD).Count(row => row.GetInt("quality") >= quality);

    public bool isMMItem(string itemId) => IsOfType(GetItemCfg(itemId), (int)enItemType.MM);

    public JsonTree? GetItemCfg(string? itemId) => ConfigManager.GetConfig("item", itemId);

    public string GetItemDesc(string itemId) => GetItemCfg(itemId) is { } row ? Describe(row) : "";

    /// <summary>What an item does, with the figures of its effects in place.</summary>
    public static string Describe(JsonTree row)
    {
        var text = Localization.Get(row.GetString("describe"));
        foreach (var (place, effect) in row.GetSubJsonTree("desc_replace") ?? JsonTree.Empty)
            text = text.Replace($"{{{place}}}", row.GetString($"effect.{effect}"), StringComparison.Ordinal);
        return text;
    }

    /// <summary>Where an item can be had: the numbers of the ways; null when that isn't told.</summary>
    public JsonTree? GetItemGetWayTip(string itemId)
    {
        if (GetItemCfg(itemId) is not { } row)
            return null;
        return !GlobalManager.IS_NEW_MAP && row.GetSubJsonTree("get_way_tips_old") is { IsEmpty: false } old
            ? old
            : row.GetSubJsonTree("get_way_tips");
    }

    private static bool IsOfType(object? row, int itemType) => row is JsonTree item && item.GetInt("type") == itemType;

    private IEnumerable<JsonTree> Owned(enItemType type) => Owned().Where(row => row.GetInt("type") == (int)type);

    private IEnumerable<JsonTree> Owned()
    {
        var bag = Store.GetSubJsonTree(BagPath) ?? JsonTree.Empty;
        foreach (var (id, _) in bag)
        {
            if (GetItemCfg(id) is not { } row)
                GlobalManager.LogException(new KeyNotFoundException("Can not find item id:" + id));
            else if (bag.GetInt(id) >= 1)
                yield return row;
        }
    }

    private List<JsonTree> WithFreeItem(int itemType, IEnumerable<JsonTree> rows)
    {
        var free = Object.GetHallowrController().FreeItem;
        var list = rows.Where(row => row.GetString("id") != free).ToList();
        if (GetItemCfg(free) is { } row && IsOfType(row, itemType))
            list.Insert(0, row);
        return list;
    }
}
