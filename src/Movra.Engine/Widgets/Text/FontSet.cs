using System.Globalization;
using System.Text;
using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// The fonts that labels use when they name none, with those that stand in for missing letters. Labels follow when
/// another language brings other fonts.
/// </summary>
public sealed class FontSet
{
    private const string Arabic = "fonts/arabic", Hebrew = "fonts/hebrew", Korean = "fonts/korean";

    private static readonly (int First, int Last, string Font)[] s_scripts =
    [
        (0x0590, 0x05ff, Hebrew), (0x0600, 0x08ff, Arabic), (0x0e00, 0x0e7f, "fonts/thai"), (0x1100, 0x11ff, Korean),
        (0x3130, 0x318f, Korean), (0xac00, 0xd7ff, Korean), (0xfb1d, 0xfb4f, Hebrew), (0xfb50, 0xfdff, Arabic),
        (0xfe70, 0xfefc, Arabic),
    ];

    private readonly Dictionary<string, Font?> _scripts = [];
    private bool _loaded;
    private Font? _regular;
    private Font? _bold;
    private Font?[]? _fallbacks;
    private Font?[]? _boldFallbacks;

    public static FontSet Current => GameHost.Current.Service<FontSet>();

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
            MarkChanged();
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
            MarkChanged();
        }
    }

    /// <summary>The glyph of a character in a font, or in the first that has it.</summary>
    internal FontGlyph Find(Font? font, bool bold, int character)
    {
        var usual = bold && Bold is { } heavy ? heavy : Regular;
        var own = font != null ? font : usual;
        if (own != null && own.Find(character) is { } glyph)
            return glyph;
        if (usual != null && usual.Find(character) is { } other)
            return other;
        if (ScriptOf(character) is { } script && script.Find(character) is { } letter)
            return letter;
        foreach (var standIn in Fallbacks(bold))
            if (standIn != null && standIn.Find(character) is { } found)
                return found;
        if (usual != null && usual.Missing is { Index: >= 0 } box && IsSeen(character))
            return box;
        // Blanks that no font knows, and everything where there are no fonts at all.
        return new FontGlyph(null, 0, character >= 0x2e80 ? 1 : 0.55f, 0);
    }

    /// <summary>The font of a character's script, read once a letter of it is needed; null for most.</summary>
    private Font? ScriptOf(int character)
    {
        foreach (var (first, last, name) in s_scripts)
        {
            if (character < first || character > last)
                continue;
            if (!_scripts.TryGetValue(name, out var font))
                _scripts.Add(name, font = AssetStore.Current.Load<Font>(name));
            return font;
        }
        return null;
    }

    /// <summary>Fonts of many thousand letters, read once one of them is needed.</summary>
    private Font?[] Fallbacks(bool bold)
    {
        _fallbacks ??= [AssetStore.Current.Load<Font>("fonts/chinese"), AssetStore.Current.Load<Font>("fonts/emoji")];
        return bold
            ? _boldFallbacks ??= [AssetStore.Current.Load<Font>("fonts/chinese_bold"), .. _fallbacks] : _fallbacks;
    }

    private static bool IsSeen(int character) =>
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

    private static void MarkChanged()
    {
        foreach (var root in GameHost.Current.Scenes.Roots)
            foreach (var label in root.GetComponentsInChildren<Label>())
                label.MarkTextChanged();
    }
}
