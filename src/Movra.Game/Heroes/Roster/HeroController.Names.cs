namespace Movra.Game;

// Returns names, icons and colours for the types, grades and qualities of heroes.
public partial class HeroController
{
    private static readonly string[] s_talentIcons =
        ["talent_tank", "talent_mage", "talent_warrior", "talent_archer", "talent_assassin", "talent_priest"];

    private static readonly string[] s_soldierIcons =
        ["icon_quanbu", "bubing_biao", "gongbing_biao", "qibing_biao", "fashibing_biao", "qiangbing_biao"];

    public static string GetHeroAttackTypeName(string type) =>
        Localization.Get(type switch { "MAG" => "hero_atk_m", "PHY" => "hero_atk_p", _ => "" });

    public static string GetHeroAttackTypeIcon(string type) =>
        type switch { "MAG" => "icon_hero_fashugongji", "PHY" => "icon_hero_wuligongji", _ => "" };

    public static string GetHeroTypeName(int type) =>
        Localization.Get(type is >= 1 and <= 4 ? "hero_type_" + type : "");

    /// <summary>Returns the icon of a hero's type: strength, intelligence or agility.</summary>
    public static string GetHeroTypeIcon(int type) =>
        type switch { 1 => "icon_liliang", 2 => "icon_zhili", 3 => "icon_minjie", _ => "" };

    /// <summary>Returns the icon of the kind of soldiers that a hero leads; 0 stands for all kinds.</summary>
    public static string GetHeroSoliderTypeIcon(int soldier_type)
    {
        if (s_soldierIcons.ElementAtOrDefault(soldier_type) is { } icon)
            return icon;
        Log.Error($"error get hero solider type icon {soldier_type}");
        return "";
    }

    public static string GetHeroTalentIcon(int talent) => s_talentIcons.ElementAtOrDefault(talent - 1) ?? "";

    public static string GetHeroGradeName(int grade, bool with_color) =>
        FormatName("hero_qualityH_" + grade, grade, with_color);

    /// <param name="with_color">Whether to colour the name by quality.</param>
    public static string QualityToName(int q, bool with_color) =>
        FormatName("hero_quality_" + (q is >= 1 and <= 6 ? q : ""), q, with_color);

    /// <summary>Returns the name of a quality with its sub-quality, such as "Rare+2".</summary>
    public static string QualityToName(int q, int sub_quality) =>
        QualityToName(q, false) + (sub_quality < 1 ? "" : "+" + sub_quality);

    /// <summary>
    /// Returns the quality to display for a hero. If "quality" is missing, uses "quality_level_show".
    /// </summary>
    public static int GetShownQuality(JsonTree hero) =>
        hero.GetInt("quality") is not 0 and var q ? q : hero.GetInt("quality_level_show", 1);

    /// <summary>Returns the text colour of a grade's name.</summary>
    public static Color GetHeroGradeColor(int grade) => XColorTable.HeroQualityToColor(grade == 4 ? 6 : 4);

    private static string FormatName(string key, int quality, bool with_color) =>
        with_color ? $"{XColorTable.HeroQualityToBBCode(quality)}{Localization.Get(key)}[-]" : Localization.Get(key);
}
