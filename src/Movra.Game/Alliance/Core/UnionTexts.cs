namespace Movra.Game;

/// <summary>Formats texts about alliances for labels. Text that players have typed is escaped.</summary>
public static class UnionTexts
{
    /// <summary>
    /// Formats a localized text. Returns the text unformatted if the arguments don't fit its placeholders, which can
    /// happen with texts from mails.
    /// </summary>
    public static string Format(string key, params object?[] args)
    {
        var text = Localization.Get(key);
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, args);
        }
        catch (FormatException)
        {
            return text;
        }
    }

    public static JsonTree GetItemRow(string id) => ConfigManager.GetConfig("item", id) ?? JsonTree.Empty;

    public static string Escaped(JsonTree record, string key) => Markup.Escape(record.GetString(key));

    /// <summary>Returns the alliance's tag in brackets, followed by its name or another field of the record.</summary>
    public static string FormatTaggedName(JsonTree union, string key = "g_name") =>
        Markup.Escape($"[{union.GetString("g_s_name")}]{union.GetString(key)}");

    /// <summary>
    /// Returns the given sign and the number of the alliance's kingdom, or an empty text for the player's own kingdom.
    /// </summary>
    public static string FormatKingdomPrefix(JsonTree union, string sign) =>
        union.GetInt("s_id") is var kingdom && kingdom == GlobalManager.main_actor!.GetWorldController().GetHomeKid()
            ? "" : $"{sign}{kingdom} ";

    public static string GetLanguageName(string code) =>
        code == "" ? "" : ConfigManager.GetConfig("union_language", code)?.GetString("name") ?? "";

    /// <summary>Returns the code of the language with the given name. The language picker only returns names.</summary>
    public static string? FindLanguageCode(string name) =>
        ConfigManager.GetConfig("union_language")
            ?.FirstOrDefault(row => (row.Value as JsonTree)?.GetString("name") == name).Key;

    public static string FormatAmount(JsonTree record, string key) =>
        record.GetInt64(key).ToString("N0", CultureInfo.InvariantCulture);

    public static string FormatMemberCount(JsonTree union) => $"{union.GetInt("member")}/{union.GetInt("maxmember")}";

    public static string FormatAge(int time) =>
        ZubUnionController.GetSecondsBetwenTo(XDateEx.UnixTimeStampToDateTime(time), TimeMgr.instance.serverUTCTime);

    /// <summary>Returns a line of text for each effect in the column "effect_show" of a table row.</summary>
    public static IEnumerable<string> FormatBuffs(JsonTree row, string percentFormat)
    {
        var effects = row.GetSubJsonTree("effect_show") ?? JsonTree.Empty;
        return effects.GetKeys().Select(key => Localization.Get($"buff_name_{row.GetString("target_f")}_{key}")
            + "+" + effects.GetFloat(key).ToString(percentFormat, CultureInfo.InvariantCulture));
    }
}
