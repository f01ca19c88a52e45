namespace Movra.Game;

/// <summary>Looks up items, their effects, their recipes and their city buffs in the configuration tables.</summary>
public partial class ItemController : XActorBehaviour
{
    /// <summary>The table rows of the city buffs. The keys are the ids of the items that grant the buffs.</summary>
    [NotInTemplate]
    public JsonTree KeldaIncreaseCfg { get; private set; } = JsonTree.Empty;

    private JsonTree Bag => Object.GetPropController().GetSubJsonTree("bagView.item_list") ?? JsonTree.Empty;

    public JsonTree? GetKeldaIncreaseData(string itemID) => KeldaIncreaseCfg.GetSubJsonTree(itemID);

    /// <summary>Returns the category of the city buff that an item grants, or null if the item grants none.</summary>
    public string? GetKeldaIncreaseType(string itemID) => GetKeldaIncreaseData(itemID)?.GetString("type_key");

    /// <summary>
    /// Returns the seconds that a speed-up item saves, or the amount that a resource item gives. Logs an error and
    /// returns -1 for other items.
    /// </summary>
    /// <param name="subType">The resource to return, for items that give several resources.</param>
    public int getEffectByType(JsonTree? itemData, string? subType)
    {
        if (itemData is null)
        {
            Log.Error("error ItemController getEffectByType is null ");
            return -1;
        }
        var key = GetEffectKey((enItemType)itemData.GetInt("type"), subType);
        if (key is not null && itemData.GetSubJsonTree("effect") is { } effect)
            return effect.GetInt(key);
        Log.Error($"error ItemController getEffectByType {itemData}  {key}");
        return -1;
    }

    public float getEffectById(string id)
    {
        if (GetItemCfg(id) is { } row)
            return getEffectByType(row, null);
        Log.Error("error getEffectById " + id);
        return 0;
    }

    /// <summary>
    /// Returns how many items can be used without exceeding the given seconds or amount, but at least 1.
    /// </summary>
    public int getNeedItemCount(JsonTree? itemData, int value, string? subType = null)
    {
        if (itemData is null)
        {
            Log.Error("error ItemController getEffectByType is null ");
            return 0;
        }
        var effectPerItem = getEffectByType(itemData, subType) is not 0 and var effect ? effect : 1;
        return value / effectPerItem is not 0 and var count ? count : 1;
    }

    public int GetItemCount(string item_id) => Bag.GetInt(item_id);

    public bool IsItemEnough(string itemID, int needCount) => GetItemCount(itemID) >= needCount;

    public JsonTree? GetItemCfg(string? itemId) => ConfigManager.GetConfig("item", itemId);

    public List<JsonTree> GetJusticeCyrstalList() => GetOwnedCrystals(ZUBITEM_TYPE.JUSTICE_CRYSTAL);

    public List<JsonTree> GetBraveCyrstalList() => GetOwnedCrystals(ZUBITEM_TYPE.BRAVE_CRYSTAL);

    public List<JsonTree> GetVeneryCystalList() => GetOwnedCrystals(ZUBITEM_TYPE.VENERY_CRYSTAL);

    /// <summary>Returns the items that belong to an entry of the handbook, sorted by required level.</summary>
    public static List<JsonTree> GetAllFindingItems(string hand_book_id) =>
        [.. (ConfigManager.GetConfig("item") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Where(row => row.GetInt("type") == (int)ITEM_TYPE.FINDING && row.GetString("hand_book_id") == hand_book_id)
            .OrderBy(row => row.GetInt("limit_level"))];

    protected override void OnStart()
    {
        base.OnStart();
        KeldaIncreaseCfg = GetKeldaIncreaseCfg();
        KeldaIncreaseCfg.frozen = true;
    }

    private static JsonTree GetKeldaIncreaseCfg()
    {
        var byItem = new JsonTree();
        var rows = (ConfigManager.GetConfig("kelda_increase") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .SelectMany(section => section.Values.OfType<JsonTree>())
            .SelectMany(entry => entry.Values.OfType<JsonTree>());
        foreach (var row in rows)
        {
            if (row.GetString("item") is not { Length: > 0 } item)
                continue;
            if (byItem.ContainsKey(item))
                Log.Error($"two city buffs are given by {item}; the first one counts");
            else
                byItem[item] = row;
        }
        return byItem;
    }

    private static string? GetEffectKey(enItemType type, string? subType) => type switch
    {
        enItemType.RES_UP => subType,
        enItemType.TRAIN_SPEED_UP => EnumItemEffectType.SPD_SOLDIER,
        enItemType.RESEARCHER_SPEED_UP => EnumItemEffectType.SPD_RESEARCH,
        enItemType.BUILD_SPEED_UP => EnumItemEffectType.SPD_BUILD,
        enItemType.ALL_SPEED_UP => EnumItemEffectType.SPD_TIME,
        enItemType.GOLD_RES => EnumItemEffectType.G,
        enItemType.WOOD_RES => EnumItemEffectType.W,
        enItemType.STONE_RES => EnumItemEffectType.S,
        enItemType.IRON_RES => EnumItemEffectType.I,
        enItemType.RICE_RES => EnumItemEffectType.R,
        enItemType.HOSPITAL_SPEED_UP => EnumItemEffectType.SPD_TREAT,
        enItemType.WALL_REPAIR_UP => EnumItemEffectType.SPD_WALL_RESTORE,
        enItemType.TRAP_SPEED_UP => EnumItemEffectType.SPD_TRAP,
        enItemType.FORGE_SPEED => EnumItemEffectType.SPD_FORGE,
        _ => null,
    };

    private List<JsonTree> GetOwnedCrystals(ZUBITEM_TYPE type)
    {
        var crystals = new List<JsonTree>();
        var bag = Bag;
        foreach (var (id, _) in bag)
        {
            if (GetItemCfg(id) is not { } row)
                Log.Error("unknow item id:" + id);
            else if (row.GetInt("type") == (int)type && bag.GetInt(id) is > 0 and var count)
                crystals.Add(new JsonTree { prototype = row, ["id"] = id, ["count"] = count });
        }
        return crystals;
    }
}
