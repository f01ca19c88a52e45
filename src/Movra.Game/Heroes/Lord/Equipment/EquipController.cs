namespace Movra.Game;

/// <summary>
/// Manages the lord's equipment, both worn and in the bag, its materials, and the forge. An "id" is the item id that
/// all equal pieces share; an "idu" is the unique id of one owned piece.
/// </summary>
public partial class EquipController : LordControllerBase
{
    public const int SiteCount = 6;
    public const int QualityCount = 6;

    /// <summary>The "position" of a piece that isn't worn but in the bag.</summary>
    public const int InBag = -1;

    private const string ForgeBuildingId = EnumBuildName.Blacksmith;

    /// <summary>The kinds of equipment, as numbered by the table "lord_eq".</summary>
    public enum ELordEquipKind
    {
        None = -1,
        All = 0,
        Simple = 1,
        XXXSpecial = 2,
        HolyEquip = 3,
        Equip_4 = 4,
        Equip_5 = 5,
        Equip_6 = 6,
        Equip_7 = 7,
        Equip_8 = 8,
        Equip_9 = 9,
        Equip_10 = 10,
    }

    public JsonTree? m_lord_equip_on => Store.GetSubJsonTree("lord.equip_on");
    public JsonTree? m_lord_equip_bags => Store.GetSubJsonTree("lord.equip_bag");

    private MainActorController Lord => Object.GetMainActorController();

    /// <summary>Returns the row with the price that players pay for an item, or null if they can't buy it.</summary>
    public static JsonTree? GetItemSellPrice(string itemId) => ConfigManager.GetConfig("item_sell", itemId);

    /// <summary>Returns the text key of an item's name.</summary>
    public static string GetZubConfigItemName(string id) => ConfigManager.Row("item", id).GetString("name");

    /// <param name="with_color">Whether to colour the name by quality.</param>
    /// <param name="with_zkh">Whether to put the name in square brackets.</param>
    public static string GetEquipQualityName(int quality, bool with_color, bool with_zkh)
    {
        var name = Localization.Get("lordeq_quality_" + quality);
        if (with_zkh)
            name = $"[{name}]";
        return with_color ? $"{XColorTable.ItemQualityToBBCode(quality)}{name}[-]" : name;
    }

    /// <summary>Returns the lowest quality of equipment at which the given gem slot is unlocked.</summary>
    public static int GetEquipGemUnLockCondition(int slot) => ConfigManager.Table("gem_unlock").GetInt($"{slot}");

    public static bool CheckEquipGemIsUnlock(int slot, int eq_quality) =>
        eq_quality >= GetEquipGemUnLockCondition(slot);

    public static bool CheckEquipGemIsUnlock(LordEquipData equip, int slot) =>
        CheckEquipGemIsUnlock(slot, equip.Quality);

    public static int GetGemUnlockCount(LordEquipData equip) =>
        Enumerable.Range(1, LordEquipData.GemSlotCount).Count(slot => CheckEquipGemIsUnlock(equip, slot));

    public LordEquipData GetSingleLordEquipOn(ELordEquipType type) =>
        GetPieces(type, "equip_on").FirstOrDefault();

    public List<LordEquipData> GetLordEquipOn(ELordEquipType type, Comparison<LordEquipData>? comparison = null) =>
        SortPieces(GetPieces(type, "equip_on"), comparison);

    public List<LordEquipData> GetLordEquipBag(ELordEquipType type, Comparison<LordEquipData>? comparison = null) =>
        SortPieces(GetPieces(type, "equip_bag"), comparison);

    public List<LordEquipData> GetAllLordEquip(ELordEquipType type, Comparison<LordEquipData>? comparison = null) =>
        SortPieces(GetPieces(type, "equip_on").Concat(GetPieces(type, "equip_bag")), comparison);

    public LordEquipData GetEquipByIduInOn(string? equipIdu) =>
        FindWorn(equipIdu).Row is { } entry ? CreateEquipData(equipIdu, entry) : default;

    public LordEquipData GetEquipByIduInBag(string? equipIdu) =>
        !string.IsNullOrEmpty(equipIdu) && m_lord_equip_bags?.GetSubJsonTree(equipIdu) is { } entry
            ? CreateEquipData(equipIdu, entry)
            : default;

    public LordEquipData GetEquipByIdu(string? equipIdu) =>
        GetEquipByIduInOn(equipIdu) is var worn && !worn.IsEmpty() ? worn : GetEquipByIduInBag(equipIdu);

    /// <summary>Returns the site at which a piece is worn, or <see cref="InBag"/>.</summary>
    public int GetEquipOnPosition(string? equipIdu) =>
        int.TryParse(FindWorn(equipIdu).Key, CultureInfo.InvariantCulture, out var site) ? site : InBag;

    public string? GetEquipIduFromOn(string id) =>
        FindById(m_lord_equip_on, id).FirstOrDefault().Row?.GetString("eq_idu");

    public string? GetEquipIduFromBag(string id) => FindById(m_lord_equip_bags, id).FirstOrDefault().Key;

    public string? GetEquipIdu(string id) => GetEquipIduFromOn(id) ?? GetEquipIduFromBag(id);

    public bool HasEquip(string id) => GetEquipCount(id) > 0;

    public int GetEquipCountFromOn(string id) => FindById(m_lord_equip_on, id).Count();

    public int GetEquipCountFromBag(string id) => FindById(m_lord_equip_bags, id).Count();

    public int GetEquipCount(string id) => GetEquipCountFromOn(id) + GetEquipCountFromBag(id);

    protected override void OnStart()
    {
        base.OnStart();
        StartRedPointUpdates();
    }

    private static LordEquipData CreateEquipData(string? idu, JsonTree entry) =>
        new(idu, entry.GetString("id"), entry, ConfigManager.GetConfig("item", entry.GetString("id")));

    private static List<LordEquipData> SortPieces(IEnumerable<LordEquipData> pieces,
        Comparison<LordEquipData>? comparison) =>
            [.. comparison is null ? pieces : pieces.Order(Comparer<LordEquipData>.Create(comparison))];

    private static IEnumerable<(string Key, JsonTree Row)> FindById(JsonTree? pieces, string id) =>
        pieces.SubTrees().Where(piece => piece.Row.GetString("id") == id);

    private (string? Key, JsonTree? Row) FindWorn(string? idu) =>
        string.IsNullOrEmpty(idu)
            ? default
            : m_lord_equip_on.SubTrees().FirstOrDefault(piece => piece.Row.GetString("eq_idu") == idu);

    private IEnumerable<LordEquipData> GetPieces(ELordEquipType type, string container)
    {
        foreach (var (key, entry) in Store.GetSubJsonTree("lord." + container).SubTrees())
        {
            var piece = CreateEquipData(entry.GetString("eq_idu") is { Length: > 0 } idu ? idu : key, entry);
            if (piece.ItemCfg is null)
                Log.Error($"Equip Not Fount In ItemCfg, id:{piece.Id}, idu:{key}");
            else if (type == ELordEquipType.ALL || piece.Site == (int)type)
                yield return piece;
        }
    }
}
