namespace Movra.Game;

/// <summary>Manages the game's languages, selects the player's language and holds its texts.</summary>
public sealed partial class LocalizationMgr
{
    public const string DEFAULT_LANGUAGE = "English";
    public const string DEFAULT_LANGUAGE_SHORT_CODE = "en";

    private const string LanguagePreference = "Language";

    private readonly Dictionary<string, string> m_languageDictionary = [];
    private readonly JsonTree s_langs = new();
    private string m_curLang = DEFAULT_LANGUAGE;

    public static LocalizationMgr instance => GameHost.Current.GetService<LocalizationMgr>();

    /// <summary>The key of the current language. It is saved for the next start.</summary>
    public static string language
    {
        get => instance.m_curLang;
        set
        {
            instance.m_curLang = value;
            PreferenceStore.Current.SetString(LanguagePreference, value);
        }
    }

    /// <summary>The short code of the current language, used by servers and services.</summary>
    public static string languageShortCode => GetLanguageShortCode(language);

    /// <summary>Returns the text of a key, or the key itself if there is none.</summary>
    public static string Get(string key) => instance.m_languageDictionary.GetValueOrDefault(key, key);

    public static bool Exists(string key) => instance.m_languageDictionary.ContainsKey(key);

    /// <summary>
    /// Selects the language and loads its texts. Called again whenever the server configuration has changed.
    /// </summary>
    public void Start()
    {
        foreach (var (key, _) in s_languages)
            s_langs[key] = JsonTree.Create("lang", key, "name", "s_" + key, "support", true);
        SetSupportLangs();
        SelectLanguage();
        AssetStore.Current.Templates.Translate = GetForTemplate;
        UIMgr.instance.SelectUIFont();
        LoadDictionary(m_curLang);
    }

    /// <summary>Reloads the texts. Called once the downloaded texts are available.</summary>
    public void LateStart() => LoadDictionary(m_curLang);

    /// <summary>Disables the languages that the server configuration doesn't offer.</summary>
    public void SetSupportLangs()
    {
        var offered = ResourceManager.serverConfig.GetStringList("support_langs");
        var excluded = ResourceManager.serverConfig.GetStringList("not_support_langs");
        foreach (var (key, value) in s_langs)
        {
            if (offered.Count > 0 ? !offered.Contains(key) : excluded.Contains(key))
                ((JsonTree)value!).SetBool("support", false);
        }
    }

    /// <summary>
    /// Selects the player's choice if it is available, otherwise the device's language, English, or the first language
    /// available.
    /// </summary>
    public void SelectLanguage()
    {
        var wanted = PreferenceStore.Current.GetString(LanguagePreference);
        if (!IsSupportLanguage(wanted))
            wanted = GetSystemCurrentLanguage();
        if (!IsSupportLanguage(wanted))
            wanted = DEFAULT_LANGUAGE;
        if (IsSupportLanguage(wanted))
            language = wanted;
        else if (GetSupportedLanguageList() is [var first, ..])
            language = first.GetString("lang");
        else
            Log.Error("the server configuration offers no language, " + m_curLang + " stays");
    }

    /// <exception cref="InvalidDataException">There are no texts for the language.</exception>
    public void LoadDictionary(string lang)
    {
        var texts = ConfigManager.__LoadScript(lang);
        m_languageDictionary.Clear();
        foreach (var (key, value) in
            LoadBuiltInTexts(lang).Concat(texts ?? throw new InvalidDataException("no texts for the language " + lang)))
        {
            if (value is string text)
                m_languageDictionary[key] = text.Replace("<br/>", "\n");
        }
    }

    /// <summary>
    /// Returns the languages that the player can choose. "lang" is the language's key; "name" is the text key of its
    /// name.
    /// </summary>
    public List<JsonTree> GetSupportedLanguageList() =>
        [.. s_langs.Values.Cast<JsonTree>().Where(lang => lang.GetBool("support"))];

    public bool IsSupportLanguage(string lang) =>
        s_langs.TryGetValue(lang, out var entry) && ((JsonTree)entry!).GetBool("support");

    /// <summary>
    /// Changes the language and returns to the login. Closes all screens, so that they are created again with the new
    /// texts.
    /// </summary>
    public IEnumerator SwitchLanguage(string lang)
    {
        if (lang == m_curLang)
            yield break;
        var previousLanguage = m_curLang;
        UIMain.m_show_JoinUnion = true;
        language = lang;
        UIMgr.instance.ResetAllUI();
        UIMgr.instance.SelectUIFont();
        yield return ResourceManager.instance.StartRoutine(ResourceManager.DownloadLocalizationAssetBundle(lang));
        try
        {
            LoadDictionary(lang);
        }
        catch (InvalidDataException e)
        {
            // Restore the previous language instead of aborting, because all screens are already closed.
            GlobalManager.LogException(e);
            language = previousLanguage;
            LoadDictionary(previousLanguage);
            UIMgr.instance.SelectUIFont();
        }
        const string login = "UserPlatformLogin";
        var manager = GlobalManager.instance;
        manager.GotoState(login, manager.currentState?.name == login, JsonTree.Create("switch_lang", true));
    }

    /// <summary>
    /// Returns the texts that come with the program, which fill the gaps if the downloaded texts are of another
    /// version. Returns an empty tree if no texts have been downloaded.
    /// </summary>
    private static JsonTree LoadBuiltInTexts(string lang) =>
        AssetBundleManager.instance?.GetAssetBundle(lang) is null
            ? JsonTree.Empty
            : JsonTree.Parse(AssetStore.Current.Load<TextAsset>("localization/" + lang)?.Text) ?? JsonTree.Empty;

    private static string GetForTemplate(string key)
    {
        if (!Exists(key))
            AssetStore.Current.MissingAssets.Add("Text", key);
        return Get(key);
    }
}
