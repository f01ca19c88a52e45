using System.Collections.Concurrent;
using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

/// <summary>
/// Holds what all templates share: the theme, the reusable templates (kit parts) and the texts of the current language.
/// </summary>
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

    /// <summary>Returns the text for a key, which templates write as "@key", or null if there is none.</summary>
    public Func<string, string?> Translate { get; set; } = static key => key;

    /// <summary>
    /// Called with each setting and its text while templates are read. Returns what is wrong with the text, or null.
    /// Only the packer sets this, to find names of content that doesn't exist.
    /// </summary>
    public Func<ComponentSettings.Setting, string, string?>? CheckSetting { get; set; }

    /// <summary>
    /// Reads a template and adds all its problems to a list. Unreadable elements are left out or replaced by a visible
    /// placeholder. Returns null if there is no such template.
    /// </summary>
    public Template? Read(string path, ICollection<TemplateIssue> issues) =>
        _store.ReadText(path + ".xml") is { } xml ? Parse(path, xml, issues) : null;

    /// <summary>Parses a template from the given XML and adds all its problems to a list.</summary>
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
