using Movra.Engine.Assets;

namespace Movra.Engine.Widgets;

/// <summary>
/// The fonts that labels use when they name none, with their bold faces and those that stand in for missing letters. Labels
/// follow when another language brings other fonts.
/// </summary>
public sealed class FontSet
{
    private readonly List<Font> _standIns = [];
    private bool _loaded;
    private Font? _regular;
    private Font? _bold;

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

    /// <summary>Tried in order for letters that a text's own font lacks.</summary>
    public IReadOnlyList<Font> StandIns
    {
        get
        {
            Load();
            return _standIns;
        }
    }

    /// <summary>Rises when texts have to be laid out anew.</summary>
    internal int Version { get; private set; } = 1;

    public void SetStandIns(IEnumerable<Font> fonts)
    {
        Load();
        _standIns.Clear();
        _standIns.AddRange(fonts);
        MarkChanged();
    }

    /// <summary>The glyph of a character in a font, or in the first that has it.</summary>
    internal FontGlyph Find(Font? font, bool bold, int character)
    {
        Load();
        var own = font != null ? font : bold && _bold != null ? _bold : _regular;
        if (own != null && own.Find(character) is { } glyph)
            return glyph;
        if (font != null && (bold ? _bold : _regular) is { } usual && usual.Find(character) is { } other)
            return other;
        foreach (var standIn in _standIns)
            if (standIn.Find(character) is { } found)
                return found;
        // Room for what nothing can draw, and for everything where there are no fonts at all.
        return new FontGlyph(null, 0, character >= 0x2e80 ? 1 : 0.55f, 0);
    }

    private void Load()
    {
        if (_loaded)
            return;
        _loaded = true;
        var store = AssetStore.Current;
        _regular = store.Load<Font>("fonts/default_font");
        _bold = store.Load<Font>("fonts/bold");
        if (store.Load<Font>("fonts/chinese") is { } chinese)
            _standIns.Add(chinese);
        if (_regular == null && GameHost.Current.HasWindow)
            Log.Error("there is no font fonts/default_font: texts stay invisible");
    }

    private void MarkChanged()
    {
        Version++;
        foreach (var root in GameHost.Current.Scenes.Roots)
            foreach (var label in root.GetComponentsInChildren<Label>())
                label.MarkTextChanged();
    }
}
