using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>
/// The colours, values and styles that templates can use by name, and the text colours for each background:
/// <code>
/// &lt;theme>
///   &lt;colors ink="2A1D10" gold="E8C36A"/>
///   &lt;inks ground="F7ECD2" plain="ink" muted="7C5A34" hues="C23A2B, 3C8A2C"/>
///   &lt;values gap="12"/>
///   &lt;style name="title" like="text" fontSize="30" color="gold"/>
/// &lt;/theme>
/// </code>
/// </summary>
public sealed class Theme
{
    public const string File = "UI/theme.xml";

    private readonly Dictionary<string, Color> _colors = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<Color, Inks> _inks = [];
    private readonly Dictionary<string, string> _values = [];
    private readonly Dictionary<string, XElement> _styles = [];

    public static Theme Empty { get; } = new();

    public IReadOnlyDictionary<string, string> Values => _values;

    public static Theme Parse(string xml, ICollection<TemplateIssue> issues)
    {
        var theme = new Theme();
        foreach (var element in TemplateXml.TryParse(File, xml, issues)?.Elements() ?? [])
            theme.Add(element, issues);
        return theme;
    }

    /// <summary>Finds a colour by its name, or parses it from "RRGGBB" or "RRGGBBAA".</summary>
    public bool TryGetColor(string text, out Color color) =>
        _colors.TryGetValue(text, out color) || Color.TryParseHex(text, out color);

    /// <summary>Returns the text colours for a background, or null if texts can have any colour there.</summary>
    public Inks? InksOn(Color background) => _inks.GetValueOrDefault(background);

    /// <summary>
    /// Whether a colour belongs to the theme but isn't a text colour of any background. Templates choose such colours
    /// deliberately, so texts keep them.
    /// </summary>
    public bool IsAccent(Color color)
    {
        foreach (var inks in _inks.Values)
            if (inks.Contains(color))
                return false;
        return _colors.ContainsValue(color.WithAlpha(1));
    }

    /// <summary>
    /// Returns the attributes of a style, including those that it inherits from other styles, or null if there is no
    /// such style.
    /// </summary>
    internal IEnumerable<XAttribute>? FindStyle(string name)
    {
        if (!_styles.ContainsKey(name))
            return null;
        var attributes = new OrderedDictionary<string, XAttribute>(StringComparer.OrdinalIgnoreCase);
        var seen = new HashSet<string>();
        for (var next = name;
             next != null && seen.Add(next) && _styles.TryGetValue(next, out var style);
             next = (string?)style.Attribute("like"))
            foreach (var attribute in style.Attributes())
                if (attribute.Name.LocalName is not ("name" or "like"))
                    attributes.TryAdd(attribute.Name.LocalName, attribute);
        return attributes.Values;
    }

    private void Add(XElement element, ICollection<TemplateIssue> issues)
    {
        switch (element.Name.LocalName)
        {
            case "colors":
                foreach (var attribute in element.Attributes())
                    if (ParseColor(attribute, attribute.Value) is { } color)
                        _colors[attribute.Name.LocalName] = color;
                break;
            case "inks":
                _inks[ParseColors("ground")[0]] =
                    new Inks(ParseColors("plain")[0], ParseColors("muted")[0], ParseColors("hues"));
                break;
            case "values":
                foreach (var attribute in element.Attributes())
                    _values[attribute.Name.LocalName] = attribute.Value;
                break;
            case "style" when element.Attribute("name") is { } name:
                if (!_styles.TryAdd(name.Value, element))
                    Report(element, $"there is more than one style {name.Value}");
                if (element.Attribute("like") is { } like && !_styles.ContainsKey(like.Value))
                    Report(element, $"there is no style {like.Value} before {name.Value}");
                break;
            default:
                Report(element, $"a theme can't contain <{element.Name.LocalName}>");
                break;
        }

        Color[] ParseColors(string name) =>
            [.. ((string?)element.Attribute(name) ?? "").Split(',', StringSplitOptions.TrimEntries)
                .Select(text => ParseColor(element, text) ?? Color.Clear)];

        Color? ParseColor(XObject source, string text)
        {
            if (TryGetColor(text, out var color))
                return color;
            Report(source, $"{text} isn't a colour");
            return null;
        }

        void Report(XObject source, string text) =>
            issues.Add(new TemplateIssue(File, TemplateXml.LineOf(source), text));
    }
}
