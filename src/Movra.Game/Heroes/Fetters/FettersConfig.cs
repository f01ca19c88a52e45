namespace Movra.Game;

/// <summary>
/// One level of a bond between heroes: the heroes it needs, their minimum quality and stars, and the buffs that it
/// gives.
/// </summary>
public sealed record FettersConfig
{
    /// <param name="conditions">The table "fetters_condition"; null reads it from the configuration.</param>
    /// <param name="buffs">The table "fetters"; null reads it from the configuration.</param>
    public FettersConfig(string id, int lv, JsonTree? conditions = null, JsonTree? buffs = null)
        : this((conditions ?? ConfigManager.GetConfig("fetters_condition"))?.GetSubJsonTree($"{id}.{lv}"),
            id, lv, buffs)
    {
    }

    public FettersConfig(JsonTree? condition, string id, int lv, JsonTree? buffs = null)
    {
        m_id = id;
        m_lv = lv;
        m_confitionCfg = condition ?? JsonTree.Empty;
        m_buffList = (buffs ?? ConfigManager.GetConfig("fetters") ?? JsonTree.Empty).GetSubJsonTreeList($"{id}.{lv}")
            .ConvertAll(static row => new ZubBuffData(row));
        if (condition is null)
            GlobalManager.LogException(new InvalidDataException("fetters confition config not found"),
                JsonTree.Create("id", id, "lv", lv));
    }

    public JsonTree m_confitionCfg { get; }

    public List<ZubBuffData> m_buffList { get; }

    public string m_id { get; }

    public int m_lv { get; }

    public string BigBg => GetBigBg(m_confitionCfg);

    public string SmallBg => GetSmallBg(m_confitionCfg);

    public List<string> HeroIds => GetHeroIds(m_confitionCfg);

    public string LocalizationName => GetLocalizationName(m_confitionCfg);

    public string LocalizationDesc => GetLocalizationDesc(m_confitionCfg);

    public int HeroQuality => GetHeroQuality(m_confitionCfg);

    public int HeroStar => GetHeroStar(m_confitionCfg);

    public static string GetBigBg(JsonTree row) => "texture/hero_fetter/bj_" + row.GetString("bg");

    public static string GetSmallBg(JsonTree row) => "texture/hero_fetter/image_" + row.GetString("bg");

    public static List<string> GetHeroIds(JsonTree row) =>
        [.. (row.GetSubJsonTree("hero") ?? JsonTree.Empty).Values.OfType<string>()];

    public static string GetLocalizationName(JsonTree row) => Localization.Get(row.GetString("key"));

    public static string GetLocalizationDesc(JsonTree row) => Localization.Get(row.GetString("desc"));

    public static int GetHeroQuality(JsonTree row) => row.GetInt("hero_quality");

    public static int GetHeroStar(JsonTree row) => row.GetInt("hero_star");

    /// <summary>Returns the value of the first entry, or null if it isn't a tree.</summary>
    public static JsonTree? GetFirstEffect(JsonTree? tree) => tree.GetFirstPair()?.Value as JsonTree;

    public bool Equals(FettersConfig? other) => other is not null && m_id == other.m_id && m_lv == other.m_lv;

    public override int GetHashCode() => HashCode.Combine(m_id, m_lv);
}
