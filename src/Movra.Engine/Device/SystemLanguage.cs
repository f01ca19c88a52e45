/*
 * Turns the system's locale setting into an English language name. FindLocale reads the raw
 * locale, from Windows itself or from environment variables elsewhere, and NameOf reduces such a
 * string to its language code and looks that up. Neither calls the other, so a caller passes the
 * result on.
 */
using System.Runtime.InteropServices;

namespace Movra.Engine.Device;

/// <summary>Finds out which language the user has set in the system.</summary>
public static partial class SystemLanguage
{
    /// <summary>
    /// Counts the terminating null character too.
    /// </summary>
    private const int MaxLocaleNameLength = 85;

    /// <summary>
    /// Keys must be lower case, because NameOf lowers the code before the lookup.
    /// </summary>
    private static readonly Dictionary<string, string> s_names = new()
    {
        ["af"] = "Afrikaans", ["ar"] = "Arabic", ["be"] = "Belarusian", ["bg"] = "Bulgarian", ["ca"] = "Catalan",
        ["cs"] = "Czech", ["da"] = "Danish", ["de"] = "German", ["el"] = "Greek", ["en"] = "English",
        ["es"] = "Spanish", ["et"] = "Estonian", ["eu"] = "Basque", ["fa"] = "Persian", ["fi"] = "Finnish",
        ["fo"] = "Faroese", ["fr"] = "French", ["he"] = "Hebrew",
        ["hu"] = "Hungarian", ["id"] = "Indonesian", ["is"] = "Icelandic", ["it"] = "Italian", ["ja"] = "Japanese",
        ["ko"] = "Korean", ["lt"] = "Lithuanian", ["lv"] = "Latvian", ["nb"] = "Norwegian", ["nl"] = "Dutch",
        ["nn"] = "Norwegian", ["no"] = "Norwegian", ["pl"] = "Polish", ["pt"] = "Portuguese", ["ro"] = "Romanian",
        ["ru"] = "Russian", ["sk"] = "Slovak", ["sl"] = "Slovenian",
        ["sr"] = "SerboCroatian", ["sv"] = "Swedish", ["th"] = "Thai", ["tr"] = "Turkish", ["uk"] = "Ukrainian",
        ["vi"] = "Vietnamese",
    };

    /// <summary>
    /// Returns the English name of a locale's language, such as "German" for "de_DE.UTF-8", or "Unknown" if the
    /// language isn't listed. Chinese is "ChineseSimplified" or "ChineseTraditional".
    /// </summary>
    public static string NameOf(string locale)
    {
        // "zh_TW.UTF-8" becomes "zh", "TW", "UTF" and "8". The language comes first, and script or
        // region may follow.
        var parts = locale.Split('_', '-', '.', '@');
        // Chinese needs the script or region as well: "zh-Hant" and "zh_HK" are traditional, while
        // a plain "zh" counts as simplified.
        if (parts[0] == "zh")
            return parts.Any(static p => p is "Hant" or "TW" or "HK" or "MO")
                ? "ChineseTraditional"
                : "ChineseSimplified";
        return s_names.GetValueOrDefault(parts[0].ToLowerInvariant(), "Unknown");
    }

    internal static string FindLocale()
    {
        if (OperatingSystem.IsWindows())
        {
            var name = new ushort[MaxLocaleNameLength];
            // The returned length includes the terminating null, hence the - 1 below. After a
            // failure it is 0, and Take(-1) yields no characters.
            var length = GetUserDefaultLocaleName(name, name.Length);
            return string.Concat(name.Take(length - 1).Select(static c => (char)c));
        }
        // The order matters: LC_ALL overrides LC_MESSAGES, which overrides LANG. A variable that
        // is set but empty is passed over.
        foreach (var variable in new[] { "LC_ALL", "LC_MESSAGES", "LANG" })
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } locale)
                return locale;
        return "";
    }

    [LibraryImport("kernel32.dll")]
    private static partial int GetUserDefaultLocaleName([Out] ushort[] name, int size);
}
