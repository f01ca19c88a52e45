namespace Movra.Game;

/// <summary>Answers questions about items from the game's rules.</summary>
public partial class ItemController : XActorBehaviour
{
    /// <summary>The rules of city buffs by the item that gives them.</summary>
    [NotInTemplate]
    public JsonTree KeldaIncreaseCfg { get; private set; } = JsonTree.Empty;

    private JsonTree Bag => Object.GetPropController().GetSubJsonTree("bagView.item_list") ?? JsonTree.Empty;

    public JsonTree? GetKeldaIncreaseData(string itemID) => KeldaIncreaseCfg.GetSubJsonTree(itemID);

    /// <summary>The kind of an item's city buff; null when it gives none.</summary>
    public string? GetKeldaIncreaseType(string itemID) => GetKeldaIncreaseData(itemID)?.GetString("type_key");

    /// <summary>
    /// The seconds or goods that one of an item gives; -1, with a line in the log, for items that give neither.
    /// </summary>
    /// <param name="subType">The resource, for packages of several.</param>
    public int getEffectByType(JsonTree? itemData, string? subType)
    {
        if (itemData is null)
        {
            Log.Error("error ItemController getEffectByType is null ");
            return -1;
        }
        var key = EffectOf((enItemType)itemData.GetInt("type"), subType);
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

    /// <summary>How many of an item it takes for some seconds or goods, without wasting any: at least one.</summary>
    public int getNeedItemCount(JsonTree? itemData, int value, string? subType = null)
    {
        if (itemData is null)
        {
            Log.Error("error ItemController getEffectByType is null ");
            return 0;
        }
        var each = getEffectByType(itemData, subType) is not 0 and var effect ? effect : 1;
        return value / each is not 0 and var count ? count : 1;
    }

    public int GetItemCount(string item_id) => Bag.GetInt(item_id);

    public bool IsItemEnough(string itemID, int needCount) => GetItemCount(itemID) >= needCount;

    public JsonTree? GetItemCfg(string? itemId) => ConfigManager.GetConfig("item", itemId);

    public List<JsonTree> GetJusticeCyrstalList() => Crystals(ZUBITEM_TYPE.JUSTICE_CRYSTAL);

    public List<JsonTree> GetBraveCyrstalList() => Crystals(ZUBITEM_TYPE.BRAVE_CRYSTAL);

    public List<JsonTree> GetVeneryCystalList() => Crystals(ZUBITEM_TYPE.VENERY_CRYSTAL);

    /// <summary>The items that belong to an entry of the handbook, the easiest first.</summary>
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

    private static string? EffectOf(enItemType type, string? subType) => type switch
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

    private List<JsonTree> Crystals(ZUBITEM_TYPE type)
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
