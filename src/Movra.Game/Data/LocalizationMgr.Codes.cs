namespace Movra.Game;

// Languages have three names: the key used in the game, the short code used by servers and services, and the English
// name reported by the device.
public partial class LocalizationMgr
{
    private const string UnknownLanguage = "Unknown";

    private static readonly (string Key, string Code)[] s_languages =
    [
        ("Chinese-S", "zh"), ("Chinese-T", "zh_tw"), ("English", "en"), ("German", "de"), ("French", "fr"),
        ("Italian", "it"), ("Spanish", "es"), ("Portuguese", "pt"), ("Russian", "ru"), ("Turkish", "tr"),
        ("Arabic", "ar"), ("Japanese", "ja"), ("Korean", "ko"), ("Vietnamese", "vi"), ("Thai", "th"),
        ("Indonesian", "id"), ("Polish", "pl"), ("Persian", "fa"),
    ];

    private static readonly Dictionary<string, string> m_languageShortCodeDictionary =
        s_languages.Append(("Chinese", "zh")).ToDictionary(l => l.Item1, l => l.Item2);

    private static readonly Dictionary<string, string> s_deviceCodes = new()
    {
        ["Afrikaans"] = "af", ["Arabic"] = "ar", ["Basque"] = "eu", ["Belarusian"] = "be", ["Bulgarian"] = "bg",
        ["Catalan"] = "ca", ["Chinese"] = "zh", ["ChineseSimplified"] = "zh", ["ChineseTraditional"] = "zh_tw",
        ["Czech"] = "cs", ["Danish"] = "da", ["Dutch"] = "nl", ["English"] = "en", ["Estonian"] = "et",
        ["Faroese"] = "fo", ["Finnish"] = "fi", ["French"] = "fr",
        ["German"] = "de", ["Greek"] = "el", ["Hebrew"] = "he", ["Hungarian"] = "hu", ["Icelandic"] = "is",
        ["Indonesian"] = "id", ["Italian"] = "it", ["Japanese"] = "ja", ["Korean"] = "ko", ["Latvian"] = "lv",
        ["Lithuanian"] = "lt", ["Norwegian"] = "nn", ["Polish"] = "pl", ["Portuguese"] = "pt", ["Romanian"] = "ro",
        ["Russian"] = "ru", ["SerboCroatian"] = "sr", ["Slovak"] = "sk",
        ["Slovenian"] = "sl", ["Spanish"] = "es", ["Swedish"] = "sv", ["Thai"] = "th", ["Turkish"] = "tr",
        ["Ukrainian"] = "uk", ["Vietnamese"] = "vi",
    };

    private string m_lang_device = "";

    private static string DeviceLanguage => DeviceInfo.Current.Language;

    /// <summary>The short code of the device's language, or "en" if it has none.</summary>
    public static string os_lang_short
    {
        get
        {
            if (instance.m_lang_device == "")
                CheckAndSetUserLanguage();
            return instance.m_lang_device;
        }
    }

    /// <summary>Returns the short code for a language's key, or an empty string if it has none.</summary>
    public static string GetLanguageShortCode(string languageKey) =>
        m_languageShortCodeDictionary.GetValueOrDefault(languageKey, "");

    /// <summary>Returns the key of a language's row in the table of alliance languages.</summary>
    public string GetZubLangID(string languageKey) => GetLanguageShortCode(languageKey).Replace('-', '_');

    /// <summary>
    /// Returns the game's key for the device's language. A language that the game doesn't know keeps its English name.
    /// </summary>
    public string GetSystemCurrentLanguage() => DeviceLanguage switch
    {
        "Chinese" or "ChineseSimplified" => "Chinese-S",
        "ChineseTraditional" => "Chinese-T",
        UnknownLanguage when GetDeviceLangCode() == "fa" => "Persian",
        var other => other,
    };

    /// <summary>Returns the short code of the device's language, or an empty string if it has none.</summary>
    public static string GetDeviceLangCode()
    {
        var code = DeviceLanguage == UnknownLanguage
            ? DeviceInfo.Current.Services.CallWithResult("com.pelmo.util.Util", "getDeviceLanguageCode") ?? ""
            : GetLanguageShortCode(DeviceLanguage);
        Log.Info("device lang code:" + code);
        return code;
    }

    /// <summary>Determines the short code of the device's language.</summary>
    public static void CheckAndSetUserLanguage() =>
        SetLang(s_deviceCodes.GetValueOrDefault(DeviceLanguage) ?? GetDeviceLangCode());

    /// <summary>Sets the short code of the device's language. The game's language doesn't change.</summary>
    public static void SetLang(string code) => instance.m_lang_device = code == "" ? DEFAULT_LANGUAGE_SHORT_CODE : code;
}
