namespace Movra.Game;

/// <summary>Selects the font for the player's language.</summary>
public sealed class UIFontMgr : Component
{
    private const string DefaultFont = "default_font";

    private static readonly Dictionary<string, string> uiFontFileMap = new()
    {
        ["Chinese-S"] = DefaultFont,
        ["Chinese-T"] = "mnsj",
        ["English"] = DefaultFont,
        ["Vietnamese"] = "Vietnamese",
        ["Thai"] = "Thai",
        ["Russian"] = "Tahoma",
        ["German"] = "Tahoma",
        ["French"] = "Tahoma",
        ["Portuguese"] = "Tahoma",
        ["Norwegian"] = "Tahoma",
        ["Turkish"] = "Tahoma",
        ["Italian"] = "Tahoma",
        ["Spanish"] = "Tahoma",
        ["Korean"] = "NanumGothicExtraBold",
        ["Hungarian"] = "Tahoma",
        ["Czech"] = "Tahoma",
        ["Slovak"] = "Tahoma",
        ["Persian"] = "IRANSans",
    };

    private readonly Dictionary<string, Font> m_uiFonts = [];

    /// <summary>
    /// Uses the font of the player's language for all texts. If no font can be loaded, the current one stays.
    /// </summary>
    public void SelectUIFont()
    {
        var lang = LocalizationMgr.language;
        if (m_uiFonts.TryGetValue(lang, out var font))
        {
            Log.Info("load font from cache:" + font.Name);
        }
        else
        {
            font = Load(uiFontFileMap.GetValueOrDefault(lang, DefaultFont)) ?? Load(DefaultFont);
            if (font is null)
            {
                GlobalManager.LogError("ui default font is empty");
                return;
            }
            m_uiFonts[lang] = font;
        }
        FontSet.Current.Regular = font;
    }

    private static Font? Load(string file) => ResourceManager.LoadFont("fonts/" + file);
}
