using System.Collections.Concurrent;
using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

/// <summary>What all templates share: the theme, the kit's parts and the language.</summary>
public sealed class TemplateLibrary
{
    private readonly AssetStore _store;
    private readonly Lazy<Theme> _theme;
    private readonly ConcurrentDictionary<string, Lazy<TemplatePart?>> _parts = new();

    internal TemplateLibrary(AssetStore store)
    {
        _store = store;
        _theme = new Lazy<Theme>(ReadTheme);
    }

    public Theme Theme => _theme.Value;

    /// <summary>Gives the text of a key that a template names as "@key", or null when there is none.</summary>
    public Func<string, string?> Translate { get; set; } = static key => key;

    /// <summary>
    /// Looks at each setting's text while templates are read and says what is wrong with it, or null. Packing checks
    /// names of content this way; the game does without.
    /// </summary>
    public Func<ComponentSettings.Setting, string, string?>? Inspect { get; set; }

    /// <summary>
    /// Reads a template and notes all that is wrong with it. What can't be read is left out or has a visible stand-in.
    /// Null when there is no such template.
    /// </summary>
    public Template? Read(string path, ICollection<TemplateIssue> issues) =>
        _store.ReadText(path + ".xml") is { } xml ? Parse(path, xml, issues) : null;

    /// <summary>As <see cref="Read"/>, from a text.</summary>
    public Template Parse(string path, string xml, ICollection<TemplateIssue> issues) =>
        new TemplateLoader(_store).Parse(path, xml, issues);

    internal string TextOf(string key)
    {
        if (Translate(key) is { } text)
            return text;
        _store.MissingAssets.Add("Text", key);
        return key;
    }

    internal TemplatePart? FindPart(string path, ICollection<TemplateIssue> issues) =>
        _parts.GetOrAdd(path, p => new Lazy<TemplatePart?>(() => ReadPart(p, issues))).Value;

    private TemplatePart? ReadPart(string path, ICollection<TemplateIssue> issues)
    {
        var file = path + ".xml";
        return _store.ReadText(file) is { } xml && TemplateXml.TryParse(file, xml, issues) is { } root
            ? new TemplatePart(file, root)
            : null;
    }

    private Theme ReadTheme()
    {
        if (_store.ReadText(Theme.File) is not { } xml)
            return Theme.Empty;
        var issues = new List<TemplateIssue>();
        var theme = Theme.Parse(xml, issues);
        TemplateIssue.Log(issues);
        return theme;
    }
}
