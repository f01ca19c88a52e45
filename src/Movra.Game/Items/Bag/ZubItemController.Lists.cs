namespace Movra.Game;

// Lists of items by type. Their entries are rows of the table "item".
public partial class ZubItemController
{
    private static JsonTree ItemTable => ConfigManager.GetConfig("item") ?? JsonTree.Empty;

    /// <summary>
    /// Returns the owned items of a type. If the relic ("hallow") that the lord wears provides an item of this type for
    /// free, this item comes first, owned or not.
    /// </summary>
    public List<JsonTree> GetBagItemsByType(int itemType, Predicate<JsonTree>? filter = null) =>
        PutFreeItemFirst(itemType,
            GetOwnedRows().Where(row => row.GetInt("type") == itemType && filter?.Invoke(row) != false));

    /// <summary>
    /// Returns the items of a type that the player owns or can buy directly. An item that the lord's relic ("hallow")
    /// provides for free comes first.
    /// </summary>
    public List<JsonTree> GetItemsByTypeForUse(int itemType) => PutFreeItemFirst(
        itemType, GetItemsByType(itemType)
            .Where(row => row.GetInt("quick_buy") != 0 || GetItemCount(row.GetString("id")) > 0));

    /// <summary>Returns the id and count of an item in the bag, or null if the bag has none.</summary>
    /// <param name="with_cfg">Whether the result has the item's table row as prototype.</param>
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

    /// <summary>Returns all items of a type, owned or not.</summary>
    public List<JsonTree> GetItemsByType(int itemType) =>
        [.. ItemTable.Where(row => IsOfType(row.Value, itemType)).Select(row => (JsonTree)row.Value!)];

    /// <summary>Returns the owned materials for lord's equipment, the highest quality first.</summary>
    public List<JsonTree> GetLordEqMaterial() =>
        [.. GetOwnedRows(enItemType.LORD_EQ_MATERIAL).OrderByDescending(row => row.GetInt("quality"))
            .ThenBy(row => row.GetInt("sort"))];

    /// <summary>Counts the owned kinds of lord's equipment that need at least the given level.</summary>
    public int GetLordEquipNumByLv(int lv) =>
        GetOwnedRows(enItemType.EQUIPMENT_LORD).Count(row => row.GetInt("effect.need_lordlv") >= lv);

    public int GetLordEquipNumByQuality(int quality) =>
        GetOwnedRows(enItemType.EQUIPMENT_LORD).Count(row => row.GetInt("quality") >= quality);

    public bool isMMItem(string itemId) => IsOfType(GetItemCfg(itemId), (int)enItemType.MM);

    public JsonTree? GetItemCfg(string? itemId) => ConfigManager.GetConfig("item", itemId);

    public string GetItemDesc(string itemId) => GetItemCfg(itemId) is { } row ? Describe(row) : "";

    /// <summary>Returns an item's description with the values of its effects filled in.</summary>
    public static string Describe(JsonTree row)
    {
        var text = Localization.Get(row.GetString("describe"));
        foreach (var (placeholder, effect) in row.GetSubJsonTree("desc_replace") ?? JsonTree.Empty)
            text = text.Replace($"{{{placeholder}}}", row.GetString($"effect.{effect}"), StringComparison.Ordinal);
        return text;
    }

    /// <summary>
    /// Returns the numbers of the sources where the player can get an item, such as 7 for the text "get_way_7". Returns
    /// null if none are listed.
    /// </summary>
    public JsonTree? GetItemGetWayTip(string itemId)
    {
        if (GetItemCfg(itemId) is not { } row)
            return null;
        return !GlobalManager.IS_NEW_MAP && row.GetSubJsonTree("get_way_tips_old") is { IsEmpty: false } old
            ? old
            : row.GetSubJsonTree("get_way_tips");
    }

    private static bool IsOfType(object? row, int itemType) => row is JsonTree item && item.GetInt("type") == itemType;

    private IEnumerable<JsonTree> GetOwnedRows(enItemType type) =>
        GetOwnedRows().Where(row => row.GetInt("type") == (int)type);

    private IEnumerable<JsonTree> GetOwnedRows()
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

    private List<JsonTree> PutFreeItemFirst(int itemType, IEnumerable<JsonTree> rows)
    {
        var freeItemId = Object.GetHallowrController().FreeItemId;
        var list = rows.Where(row => row.GetString("id") != freeItemId).ToList();
        if (GetItemCfg(freeItemId) is { } row && IsOfType(row, itemType))
            list.Insert(0, row);
        return list;
    }
}
