using System.Globalization;
using System.Text;
using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// The default fonts for labels, and the fallback fonts for characters that these don't have. Setting another default
/// font updates all labels.
/// </summary>
public sealed class FontSet
{
    private const string Arabic = "fonts/arabic", Hebrew = "fonts/hebrew", Korean = "fonts/korean";

    private static readonly (int First, int Last, string Font)[] s_scriptRanges =
    [
        (0x0590, 0x05ff, Hebrew), (0x0600, 0x08ff, Arabic), (0x0e00, 0x0e7f, "fonts/thai"), (0x1100, 0x11ff, Korean),
        (0x3130, 0x318f, Korean), (0xac00, 0xd7ff, Korean), (0xfb1d, 0xfb4f, Hebrew), (0xfb50, 0xfdff, Arabic),
        (0xfe70, 0xfefc, Arabic),
    ];

    private readonly Dictionary<string, Font?> _scriptFonts = [];
    private bool _loaded;
    private Font? _regular;
    private Font? _bold;
    private Font?[]? _fallbacks;
    private Font?[]? _boldFallbacks;

    public static FontSet Current => GameHost.Current.GetService<FontSet>();

    public Font? Regular
    {
        get
        {
            Load();
            return _regular;
        }
        set
        {
            Load();
            _regular = value;
            UpdateLabels();
        }
    }

    public Font? Bold
    {
        get
        {
            Load();
            return _bold;
        }
        set
        {
            Load();
            _bold = value;
            UpdateLabels();
        }
    }

    /// <summary>Returns the glyph of a character from a font, or from the first fallback font that has it.</summary>
    internal FontGlyph Find(Font? font, bool bold, int character)
    {
        var defaultFont = bold && Bold is { } boldFont ? boldFont : Regular;
        var chosenFont = font != null ? font : defaultFont;
        if (chosenFont != null && chosenFont.Find(character) is { } glyph)
            return glyph;
        if (defaultFont != null && defaultFont.Find(character) is { } defaultGlyph)
            return defaultGlyph;
        if (FindScriptFont(character) is { } scriptFont && scriptFont.Find(character) is { } scriptGlyph)
            return scriptGlyph;
        foreach (var fallback in GetFallbacks(bold))
            if (fallback != null && fallback.Find(character) is { } fallbackGlyph)
                return fallbackGlyph;
        if (defaultFont != null && defaultFont.MissingGlyph is { Index: >= 0 } missingGlyph
            && HasVisibleShape(character))
            return missingGlyph;
        // Returns an empty glyph for a blank character that no font has, or for any character if there are no fonts.
        return new FontGlyph(null, 0, character >= 0x2e80 ? 1 : 0.55f, 0);
    }

    /// <summary>
    /// Returns the font for a character's script, which is loaded on first use; null for scripts without a font of
    /// their own.
    /// </summary>
    private Font? FindScriptFont(int character)
    {
        foreach (var (first, last, name) in s_scriptRanges)
        {
            if (character < first || character > last)
                continue;
            if (!_scriptFonts.TryGetValue(name, out var font))
                _scriptFonts.Add(name, font = AssetStore.Current.Load<Font>(name));
            return font;
        }
        return null;
    }

    /// <summary>Returns the large Chinese and emoji fonts, which are loaded on first use.</summary>
    private Font?[] GetFallbacks(bool bold)
    {
        _fallbacks ??= [AssetStore.Current.Load<Font>("fonts/chinese"), AssetStore.Current.Load<Font>("fonts/emoji")];
        return bold
            ? _boldFallbacks ??= [AssetStore.Current.Load<Font>("fonts/chinese_bold"), .. _fallbacks] : _fallbacks;
    }

    private static bool HasVisibleShape(int character) =>
        Rune.TryCreate(character, out var rune) && Rune.GetUnicodeCategory(rune)
            is not (UnicodeCategory.SpaceSeparator or UnicodeCategory.Format or UnicodeCategory.Control or UnicodeCategory.NonSpacingMark);

    private void Load()
    {
        if (_loaded)
            return;
        _loaded = true;
        _regular = AssetStore.Current.Load<Font>("fonts/default_font");
        _bold = AssetStore.Current.Load<Font>("fonts/bold");
        if (_regular == null && GameHost.Current.HasWindow)
            Log.Error("there is no font fonts/default_font: texts stay invisible");
    }

    private static void UpdateLabels()
    {
        foreach (var root in GameHost.Current.Scenes.Roots)
            foreach (var label in root.GetComponentsInChildren<Label>())
                label.MarkTextChanged();
    }
}
