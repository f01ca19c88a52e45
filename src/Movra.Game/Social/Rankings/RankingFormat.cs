namespace Movra.Game;

/// <summary>Describes how the rankings with the given codes are shown.</summary>
/// <param name="ValueField">The field by which the rows are ranked.</param>
public sealed record RankingFormat(string[] Codes, string Name, string Icon, string Header, string ValueField,
    bool IsOfAlliances = false)
{
    public const string CrossWar = "CrossWar";

    private static readonly RankingFormat[] s_all =
    [
        new(["1", "6", "11", "18"], "lord_information_39", "icon_lingzhuzhanli", "word_fightingF", "sword"),
        new(["2", "7", "12", "19"], "mail_function_352", "icon_shadipaihang", "boss_kill", "kill"),
        new(["3", "17"], "mail_function_353", "icon_jingjichangpaiming", "word_fightingF", "sword"),
        new(["4", "9", "20"], "word_allianceCapability", "icon_lianmengzhanli", "word_fightingF", "g_sword", true),
        new(["5", "10", "21"], "mail_function_354", "icon_lianmengshadi", "boss_kill", "kill", true),
        new(["13", "14", "22"], "word_barrierRank", "icon_tongguanpaihang", "word_ChapterDetail", "pass"),
        new(["15"], "word_castleRank", "icon_zhuchengdengjipaihang", "castle_grade", "lv"),
        new(["16"], "list_terre_clan", "icon_lianmenglingdipaihang", "word_flag_clan", "flag_num", true),
        new(["CrossWar_1", "type_kingdom"], "word_CROSS_WAR", "prop_crown", "rank_points",
            "num") { IsOfKingdoms = true },
        new(["CrossWar_2"], "crossbattle_world", "icon_shijiekuaguozhan", "rank_points", "num") { IsOfKingdoms = true },
        new(["CrossWar_3", "type_personal"], "word_CROSS_PERSONAL", "icon_shadipaihang", "rank_points", "num"),
        new(["CrossWar_4"], "crossbattle_world_p", "icon_shadipaihang", "rank_points", "num"),
        new(["CrossWar_5"], "crossbattle_members", "icon_lingzhuzhanli", "rank_points", "num"),
        new(["CrossWar_6"], "crossbattle_world_c", "icon_lianmengshadi", "rank_points", "num", true),
        new(["CrossWar_7", "type_union"], "word_CROSS_UNION", "icon_lianmengshadi", "rank_points", "num", true),
    ];

    public bool IsOfKingdoms { get; private init; }

    /// <summary>
    /// Returns the code of a ranking in the ancient realm. The scope 2 means alliances, 3 kingdoms, and any other
    /// number lords.
    /// </summary>
    public static string GetAncientRealmCode(int scope) =>
        scope switch { 2 => "type_union", 3 => "type_kingdom", _ => "type_personal" };

    public static RankingFormat FindByCode(string code) =>
        Array.Find(s_all, list => list.Codes.Contains(code)) ?? s_all[0];

    /// <summary>Returns the codes of the rankings in a tab of the menu.</summary>
    public static string[] CodesInTab(string tab) => tab switch
    {
        "World" => ["9", "10", "6", "7", "14"],
        "Friend" => ["11", "12"],
        "WarZone" => ["20", "21", "18", "19", "22"],
        CrossWar => ["CrossWar_1", "CrossWar_2", "CrossWar_3", "CrossWar_4", "CrossWar_6", "CrossWar_7", "CrossWar_5"],
        _ => ["4", "5", "1", "2", "13", "15", .. GlobalManager.IS_NEW_MAP ? ["16"] : Array.Empty<string>()],
    };

    /// <summary>
    /// Returns the code of the ranking to show in a tab: the requested code if the tab has this ranking, otherwise the
    /// tab's lowest code. "Local" also has three rankings that its menu doesn't list.
    /// </summary>
    public static string ResolveCode(string tab, string code) =>
        CodesInTab(tab).Contains(code) || tab == "Local" && code is "3" or "16" or "17" ? code
        : CodesInTab(tab).MinBy(static known => known.AsNumber())!;

    /// <summary>
    /// Returns the name of the lord, alliance or kingdom in a row, as markup for a label. The tag of an alliance comes
    /// first.
    /// </summary>
    public string FormatName(JsonTree row)
    {
        if (row.IsEmpty)
            return "";
        if (IsOfKingdoms)
            return Localization.Format("teleport_function_39", $"#{row.GetInt("kid")}");
        var name = IsOfAlliances
            ? FirstNonEmpty(row, "gName", "g_name")
            : row.ContainsKey("npc_id") ? Localization.Get("Arena_NPC_6")
                : row.GetString("name");
        return Markup.Escape(FirstNonEmpty(row, "gSName", "g_s_name") is { Length: > 0 } tag ? $"[{tag}]{name}" : name);
    }

    /// <summary>Fills the template "rankrow" with a row, except for a lord's portrait.</summary>
    public void Draw(SceneObject view, JsonTree row, int ownKingdom)
    {
        var kingdom = row.GetInt("kid");
        var hasFace = !IsOfAlliances && !IsOfKingdoms;
        view.SetRankNo(row.GetInt("rank"), row.GetInt("rank"));
        view.SetActive("face", hasFace);
        view.SetSpriteOrHide("crest", hasFace ? "" : IsOfKingdoms ? "prop_crown" : row.GetString("g_img", "null"));
        view.SetText("who",
            (kingdom == ownKingdom || IsOfKingdoms || row.ContainsKey("npc_id")
                ? "" : $"#{kingdom} ") + FormatName(row));
        var (key, field) = IsOfKingdoms
            ? ("kingdom_ruled_by", "k_uname")
            : IsOfAlliances ? ("clan_function_2", "cu_name")
                : ("teleport_function_38", "gName");
        var secondName = Markup.Escape(field == "gName" ? FirstNonEmpty(row, field, "g_name") : row.GetString(field));
        var date = row.GetInt("time") is > 0 and var time ? $"{XDateEx.UnixTimeStampToDateTime(time):yyyy-MM-dd}" : "";
        string[] details = [secondName == "" ? "" : Localization.Format(key, secondName),
            UnionTexts.GetLanguageName(row.GetString("lang")), date];
        view.SetText("Info2",
            ValueField == "pass" && date != ""
            ? date : string.Join("  ", details.Where(static detail => detail != "")));
        view.FindDeep("countrySp")?.GetComponent<Sprite>()
            .SetSpriteName(row.GetString("country_code") is { Length: > 0 } country ? "flag_" + country : "null");
        view.SetText("Info3", FormatValue(row));
    }

    /// <summary>
    /// Returns the ranked value as text. Castle levels from 40 on are shown as stars: one star for 40, two for 50 and
    /// so on. Levels from 30 to 39 are shown as 30.
    /// </summary>
    public string FormatValue(JsonTree row) => ValueField != "lv" ? UnionTexts.FormatAmount(row, ValueField)
        : row.GetInt("lv") < 40 ? $"{Math.Min(30, row.GetInt("lv"))}"
        : Localization.NameValue(Localization.Get("Maincity_349"), (row.GetInt("lv") - 40) / 10 + 1);

    private static string FirstNonEmpty(JsonTree row, string key, string other) =>
        row.GetString(row.GetString(key) == "" ? other : key);
}
