namespace Movra.Game;

/// <summary>How the ranking lists of some codes are shown.</summary>
/// <param name="Value">The field of a row that is ranked.</param>
public sealed record RankList(string[] Codes, string Name, string Icon, string Header, string Value, bool IsOfAlliances = false)
{
    private static readonly RankList[] s_all =
    [
        new(["1", "6", "11", "18"], "lord_information_39", "icon_lingzhuzhanli", "word_fightingF", "sword"),
        new(["2", "7", "12", "19"], "mail_function_352", "icon_shadipaihang", "boss_kill", "kill"),
        new(["3", "17"], "mail_function_353", "icon_jingjichangpaiming", "word_fightingF", "sword"),
        new(["4", "9", "20"], "word_allianceCapability", "icon_lianmengzhanli", "word_fightingF", "g_sword", true),
        new(["5", "10", "21"], "mail_function_354", "icon_lianmengshadi", "boss_kill", "kill", true),
        new(["13", "14", "22"], "word_barrierRank", "icon_tongguanpaihang", "word_ChapterDetail", "pass"),
        new(["15"], "word_castleRank", "icon_zhuchengdengjipaihang", "castle_grade", "lv"),
    ];

    public static RankList Of(string code) => Array.Find(s_all, list => list.Codes.Contains(code)) ?? s_all[0];

    /// <summary>The codes that a tab of the menu offers.</summary>
    public static string[] InTab(string tab) => tab switch
    {
        "World" => ["9", "10", "6", "7", "14"],
        "Friend" => ["11", "12"],
        "WarZone" => ["20", "21", "18", "19", "22"],
        _ => ["4", "5", "1", "2", "13", "15"],
    };

    /// <summary>Behind the alliance's tag, ready for a label.</summary>
    public string NameOf(JsonTree row)
    {
        var name = IsOfAlliances ? row.GetString("gName") : row.ContainsKey("npc_id") ? Localization.Get("Arena_NPC_6")
            : row.GetString("name");
        return Markup.Escape(row.GetString("gSName") is { Length: > 0 } tag ? $"[{tag}]{name}" : name);
    }

    /// <summary>A castle's levels beyond 30 are steps towards a star, ten for each.</summary>
    public string ValueOf(JsonTree row) => Value != "lv" ? UnionTexts.Amount(row, Value)
        : row.GetInt("lv") < 40 ? $"{Math.Min(30, row.GetInt("lv"))}"
        : $"{Localization.Get("Maincity_349")}:{(row.GetInt("lv") - 40) / 10 + 1}";
}
