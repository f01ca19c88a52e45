namespace Movra.Game;

/// <summary>Names and lines of alliances, ready for a label: what players typed is escaped.</summary>
public static class UnionTexts
{
    /// <summary>A text that doesn't fit its words, as one that a mail names may not, is shown as it is.</summary>
    public static string Format(string key, params object?[] words)
    {
        var text = Localization.Get(key);
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, words);
        }
        catch (FormatException)
        {
            return text;
        }
    }

    public static JsonTree Item(string id) => ConfigManager.GetConfig("item", id) ?? JsonTree.Empty;

    public static string Escaped(JsonTree record, string key) => Markup.Escape(record.GetString(key));

    /// <summary>The alliance's name, or another of the record, behind its tag.</summary>
    public static string Tagged(JsonTree union, string key = "g_name") =>
        Markup.Escape($"[{union.GetString("g_s_name")}]{union.GetString(key)}");

    /// <summary>What stands before the names of an alliance of another kingdom.</summary>
    public static string KingdomMark(JsonTree union, string sign) =>
        GlobalManager.main_actor!.GetPropController().GetSubJsonTreeList("serverInfo.user_server") is [var home, ..]
        && home.GetString("curKid") != union.GetString("s_id") ? $"{sign}{union.GetString("s_id")} " : "";

    public static string Language(string code) =>
        code == "" ? "" : ConfigManager.GetConfig("union_language", code)?.GetString("name") ?? "";

    /// <summary>The code of a language by the name that its picker answers.</summary>
    public static string? LanguageCode(string name) =>
        ConfigManager.GetConfig("union_language")
            ?.FirstOrDefault(row => (row.Value as JsonTree)?.GetString("name") == name).Key;

    public static string Amount(JsonTree record, string key) =>
        record.GetInt64(key).ToString("N0", CultureInfo.InvariantCulture);

    public static string Seats(JsonTree union) => $"{union.GetInt("member")}/{union.GetInt("maxmember")}";

    public static string Age(int time) =>
        ZubUnionController.GetSecondsBetwenTo(XDateEx.UnixTimeStampToDateTime(time), TimeMgr.instance.serverUTCTime);

    /// <summary>A line for each effect of a row with "target_f" and "effect_show".</summary>
    public static IEnumerable<string> Buffs(JsonTree row, string percent)
    {
        var effects = row.GetSubJsonTree("effect_show") ?? JsonTree.Empty;
        return effects.GetKeys().Select(key => Localization.Get($"buff_name_{row.GetString("target_f")}_{key}")
            + "+" + effects.GetFloat(key).ToString(percent, CultureInfo.InvariantCulture));
    }
}
