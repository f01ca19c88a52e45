/*
 * Maps numbers for quality, star level or artifact level to the sprite names of frames, and
 * enchantment tiers to star sprites. CreateTable numbers each list without gaps from a first key,
 * 0 or 1, so a name's position decides which value it belongs to, and inserting a name shifts
 * those after it. The static getters return a sprite name, while SetBorder applies one to this
 * box. For a key outside the table, the hero getter clamps, the other getters return an empty
 * string and SetBorder changes nothing.
 */
namespace Movra.Game;

// The sprites of the frames, by kind of content and quality.
public partial class XViewBox
{
    /// <summary>
    /// The keys run from 1 to 21. GetHeroQualityBorder relies on this start at 1, because it takes
    /// Count as the last key.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, string> s_heroQualityBorders = CreateTable(1,
        "hero_quality_white_1", "hero_quality_green_1", "hero_quality_green_2",
        "hero_quality_blue_1", "hero_quality_blue_2", "hero_quality_blue_3",
        "hero_quality_purple_1", "hero_quality_purple_2", "hero_quality_purple_3", "hero_quality_purple_4",
        "hero_quality_orange_1", "hero_quality_orange_2", "hero_quality_orange_3", "hero_quality_orange_4",
        "hero_quality_orange_5", "hero_quality_red_1", "hero_quality_red_2", "hero_quality_red_3", "hero_quality_red_4",
        "hero_quality_red_5", "hero_quality_red_6");

    /// <summary>
    /// The keys run from 0 to 6, so the last key is Count - 1, which SetHeroCircle uses as its
    /// upper limit.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, string> s_heroQualityCircleBorders = CreateTable(0,
        "hero_circle_quality_gray_1", "hero_circle_quality_green_1", "hero_circle_quality_blue_1",
        "hero_circle_quality_purple_1", "hero_circle_quality_orange_1", "hero_circle_quality_red_1",
        "hero_circle_quality_qianzise");

    /// <summary>
    /// Key 7 has to remain the orange frame, because ShowResource looks it up through
    /// ResourceQuality.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, string> s_itemQualityBorders = CreateTable(1,
        "item_frame_white", "item_frame_green", "item_frame_blue", "item_frame_blue_uncommon", "item_frame_purple",
        "item_frame_purple_uncommon", "item_frame_orange", "item_frame_orange_uncommon", "item_frame_red",
        "item_frame_red_uncommon");

    public static readonly IReadOnlyDictionary<int, string> s_fragmentQualityBorders = CreateTable(1,
        "fragment_frame_white", "fragment_frame_green", "fragment_frame_blue", "fragment_frame_blue_uncommon",
        "fragment_frame_purple", "fragment_frame_purple_uncommon", "fragment_frame_orange",
        "fragment_frame_orange_uncommon", "fragment_frame_red", "fragment_frame_red_uncommon");

    public static readonly IReadOnlyDictionary<int, string> s_skillQualityBorders = CreateTable(1,
        "skill_quality_white", "skill_quality_green", "skill_quality_blue",
        "skill_quality_purple", "skill_quality_orange", "skill_quality_red");

    /// <summary>
    /// Spreads the six skill frames over the keys 1 to 10. From 3 on, two neighbouring qualities
    /// share a frame: 3 and 4 are both blue, 9 and 10 both red.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, string> s_findingQualityBorders = CreateTable(1,
        "skill_quality_white", "skill_quality_green", "skill_quality_blue", "skill_quality_blue",
        "skill_quality_purple", "skill_quality_purple", "skill_quality_orange", "skill_quality_orange",
        "skill_quality_red", "skill_quality_red");

    /// <summary>
    /// Keyed by star level from 0 to 6, not by quality. SetNation depends on key 5 being orange.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, string> s_soulEquipQualityBorders = CreateTable(0,
        "sequip_quality_gray", "sequip_quality_white", "sequip_quality_green", "sequip_quality_blue",
        "sequip_quality_purple", "sequip_quality_orange", "sequip_quality_red");

    /// <summary>The star sprites of enchanted equipment. Each sprite covers five enchantment levels.</summary>
    public static readonly IReadOnlyDictionary<int, string> s_soulEquipEnchatStar = CreateTable(0,
        "enchant_level_white", "enchant_level_green", "enchant_level_blue",
        "enchant_level_purple", "enchant_level_orange", "enchant_level_red");

    /// <summary>
    /// Keyed by the artifact's level, from 0 to 5, and reuses hero frames.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, string> s_artifactQualityBorders = CreateTable(0,
        "hero_quality_white_1", "hero_quality_green_1", "hero_quality_blue_1",
        "hero_quality_purple_1", "hero_quality_orange_1", "hero_quality_red_1");

    /// <summary>Returns the frame for a hero's quality. Values outside the table get the first or last frame.</summary>
    public static string GetHeroQualityBorder(int quality) =>
        s_heroQualityBorders[Math.Clamp(quality, 1, s_heroQualityBorders.Count)];

    public static string GetItemQualityBorder(int quality) => s_itemQualityBorders.GetValueOrDefault(quality, "");

    public static string GetFragmentQualityBorder(int quality) =>
        s_fragmentQualityBorders.GetValueOrDefault(quality, "");

    public static string GetSoulEquipQualityBorder(int star_level) =>
        s_soulEquipQualityBorders.GetValueOrDefault(star_level, "");

    public static string GetSkillQualityBoder(int quality) => s_skillQualityBorders.GetValueOrDefault(quality, "");

    /// <summary>
    /// Leaves the frame as it is if the table lacks the quality. After Clear, which hides the
    /// frame, no sprite is then set for it.
    /// </summary>
    private void SetBorder(IReadOnlyDictionary<int, string> borders, int quality)
    {
        if (borders.TryGetValue(quality, out var sprite))
            SetBorder(sprite);
    }

    /// <summary>
    /// Uses firstQuality as the running key: a start of 0 with six sprites gives the keys 0 to 5.
    /// </summary>
    private static Dictionary<int, string> CreateTable(int firstQuality, params ReadOnlySpan<string> sprites)
    {
        var table = new Dictionary<int, string>(sprites.Length);
        foreach (var sprite in sprites)
            table.Add(firstQuality++, sprite);
        return table;
    }
}
