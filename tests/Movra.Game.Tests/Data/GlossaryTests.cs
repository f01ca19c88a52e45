using System.Reflection;
using System.Text.RegularExpressions;

namespace Movra.Game.Tests.Data;

/// <summary>Checks that the Chinese texts use only the allowed translations of important terms.</summary>
public class GlossaryTests
{
    private static readonly string s_textFolder = Path.Combine(
        typeof(ServerTest).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .First(data => data.Key == "Downloads").Value!,
        "../builtin/localization");

    // English terms and the Chinese translations that are allowed for them, both as regular expressions.
    private static readonly (string English, string Chinese)[] s_terms =
    [
        ("barracks", "营"), ("energy", "行动力|充能"), ("hallows?", "圣器"), ("talents?", "天赋|才艺"), ("scouts?", "侦察|斥候"),
        ("embassy", "大使馆"), ("war fever", "战争狂热"), ("war of kingdoms", "跨国战"), ("ancient realm", "远古战场|战场"),
        ("soul stones?", "灵魂石"), ("stardust", "星尘"), ("decrees?", "政令|增益"), ("gift code", "礼包码"),
        ("sweep tickets?", "扫荡券"), ("event coins?", "活动币"), ("alliance coins?", "联盟币"), ("holy water", "圣水"),
        ("hospital", "医院|伤兵"), ("legions?", "军团"), ("line-ups?", "预设|阵容"), ("crystals?", "水晶"), ("runes?", "符文|符石"),
        ("tavern", "酒馆"), ("refuge", "避难"), ("deput(y|ies)", "副盟主"), ("officers?", "官员"), ("traps?", "陷阱"),
        ("arena", "竞技场"), ("institute", "研究院"), ("conquest", "征服"), ("quick loot", "快速收益"), ("infantry", "步兵"),
        ("cavalry", "骑兵"), ("pikemen", "枪兵"), ("archers?", "弓"),
        ("speed-ups?", "加速"), ("teleport", "迁城"), ("insignia", "军衔"), ("church", "教堂"), ("harbour", "港")
    ];

    // Outdated translations, which no text may contain.
    private static readonly string[] s_formerTranslations =
        ["劫掠者", "暴君", "副本", "兑换码", "快速挂机", "第五纵队", "炼金师", "关隘", "探望"];

    [Fact]
    public void Texts_use_only_the_allowed_translations()
    {
        var (english, chinese) = (ReadTexts("English"), ReadTexts("Chinese-S"));
        var violations =
            from text in chinese
            where !text.Key.EndsWith("_en", StringComparison.Ordinal)
            from wrongOrMissingTerm in s_formerTranslations.Where(text.Value.Contains).Concat(
                from term in s_terms
                where Regex.IsMatch(english.GetValueOrDefault(text.Key, ""), $@"\b({term.English})\b",
                    RegexOptions.IgnoreCase)
                    && !Regex.IsMatch(text.Value, term.Chinese)
                select term.Chinese)
            select $"{text.Key} ({wrongOrMissingTerm}): {text.Value}";
        Expect.None(violations);
    }

    private static Dictionary<string, string> ReadTexts(string language)
    {
        var texts = JsonTree.Parse(File.ReadAllText(Path.Combine(s_textFolder, language + ".json")))!;
        return texts.Keys.ToDictionary(key => key, key => texts.GetString(key));
    }
}
