namespace Movra.Game;

/// <summary>
/// A piece of the lord's equipment, owned or only listed in the tables. Only the unique ids are compared for equality,
/// so all pieces without one are equal.
/// </summary>
/// <param name="Idu">The unique id of an owned piece; null for a piece that only comes from the tables.</param>
/// <param name="EquipJt">The piece's entry in the property store.</param>
public readonly record struct LordEquipData(string? Idu, string? Id, JsonTree? EquipJt, JsonTree? ItemCfg)
{
    public const int GemSlotCount = 4;

    private static readonly string[] s_siteKeys = ["helmet", "weapon", "gloves", "armor", "shoes", "ring"];

    public string Name => ItemCfg?.GetString("name") ?? "";
    public int Quality => ItemCfg?.GetInt("quality") ?? 0;

    /// <summary>The lord's level that is required to wear the piece.</summary>
    public int Lv => ItemCfg?.GetInt("effect.need_lordlv") ?? 0;

    public int Site => ItemCfg?.GetInt("effect.site") ?? 0;
    public int SpacialType => ItemCfg?.GetInt("special_type") ?? 0;

    public EquipController.ELordEquipKind EquipKind =>
        ItemCfg?.GetInt("eq_kind") is { } kind and not 0
            ? (EquipController.ELordEquipKind)kind
            : EquipController.ELordEquipKind.None;

    public string LocalizationName =>
        $"{XColorTable.ItemQualityToBBCode(Quality)}{Localization.Get(Name)} {EquipController.GetEquipQualityName(Quality, true, true)}[-]";

    public string LocalizationNameWithLv => $"{LocalizationName} [FFE5C4]Lv.{Lv}[-]";
    public string LocalizationTypeName =>
        Site is >= 1 and <= EquipController.SiteCount ? Localization.Get("word_equp_" + s_siteKeys[Site - 1]) : "";

    public string QualitySprite => Quality switch
    {
        2 => "diban_lvse",
        3 => "diban_lanse",
        4 => "diban_zise",
        5 => "diban_huangse",
        6 => "diban_hongse",
        _ => "diban_huise",
    };

    public JsonTree GemData => GetGemData(EquipJt);
    public JsonTree GemEffect => GetGemEffect(GemData);
    public JsonTree Effect => ZubItemController.GetLordEquipProp(Id);

    /// <summary>The recipe by which the forge makes this piece.</summary>
    public JsonTree AdvanceConfig => ConfigManager.Row("lord_eq_advance", Id);

    public JsonTree NextAdvanceConfig => ConfigManager.Row("lord_eq_advance", NextLvEquipId);
    public string NextLvEquipId => AdvanceConfig.GetString("advance_eq_id");

    /// <summary>The item id of the piece that is upgraded to this one, or an empty string.</summary>
    public string LastLvEquipId => AdvanceConfig.GetString("pre_eq_id");

    /// <summary>Compares by quality. Any piece counts as better than none.</summary>
    public static bool operator >(LordEquipData a, LordEquipData b) =>
        !a.IsEmpty() && (b.IsEmpty() || a.Quality > b.Quality);

    public static bool operator <(LordEquipData a, LordEquipData b) => b > a;

    /// <summary>Returns the ids of the gems in a piece, by slot.</summary>
    public static JsonTree GetGemData(JsonTree? equip) => equip?.GetSubJsonTree("gem") ?? new JsonTree();

    /// <summary>Returns the total buffs of the gems in a piece.</summary>
    public static JsonTree GetGemEffect(JsonTree? GemData) =>
        EffectRows.Sum(Enumerable.Range(1, GemSlotCount)
            .Select(slot => ConfigManager.Row("kelda_gem", GemData?.GetString($"{slot}"))));

    /// <summary>Returns the id of the gem in a slot, or an empty string.</summary>
    public string GetGemInSlot(int slot) => GemData.GetString($"{slot}");

    public List<int> GetConditionState() =>
        GlobalManager.main_actor!.Need<EquipController>().GetConditionState(Id ?? "");

    public bool IsEmpty() => string.IsNullOrEmpty(Id) && string.IsNullOrEmpty(Idu);

    public bool Equals(LordEquipData other) => Idu == other.Idu;

    public override int GetHashCode() => Idu?.GetHashCode(StringComparison.Ordinal) ?? 0;
}
