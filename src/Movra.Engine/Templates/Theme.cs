using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>
/// The names that templates use in place of colours, sizes and fonts:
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

    /// <summary>A colour by its name or as "RRGGBB" or "RRGGBBAA".</summary>
    public bool TryGetColor(string text, out Color color) =>
        _colors.TryGetValue(text, out color) || Color.TryParseHex(text, out color);

    /// <summary>The colours of texts on a ground; null where any will do.</summary>
    public Inks? InksOn(Color ground) => _inks.GetValueOrDefault(ground);

    /// <summary>
    /// A colour of the theme that is no ground's ink: a template has chosen it for its place, so it stays as it is.
    /// </summary>
    public bool IsAccent(Color color)
    {
        foreach (var inks in _inks.Values)
            if (inks.Has(color))
                return false;
        return _colors.ContainsValue(color.WithAlpha(1));
    }

    /// <summary>
    /// The attributes of a style, those of the styles that it is like included; null when there is none of that name.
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
                    if (Read(attribute, attribute.Value) is { } color)
                        _colors[attribute.Name.LocalName] = color;
                break;
            case "inks":
                _inks[Colors("ground")[0]] = new Inks(Colors("plain")[0], Colors("muted")[0], Colors("hues"));
                break;
            case "values":
                foreach (var attribute in element.Attributes())
                    _values[attribute.Name.LocalName] = attribute.Value;
                break;
            case "style" when element.Attribute("name") is { } name:
                if (!_styles.TryAdd(name.Value, element))
                    Report(element, $"there are two styles {name.Value}");
                if (element.Attribute("like") is { } like && !_styles.ContainsKey(like.Value))
                    Report(element, $"there is no style {like.Value} before {name.Value}");
                break;
            default:
                Report(element, $"<{element.Name.LocalName}> has no place in a theme");
                break;
        }

        Color[] Colors(string name) =>
            [.. ((string?)element.Attribute(name) ?? "").Split(',', StringSplitOptions.TrimEntries)
                .Select(text => Read(element, text) ?? Color.Clear)];

        Color? Read(XObject at, string text)
        {
            if (TryGetColor(text, out var color))
                return color;
            Report(at, $"{text} is no colour");
            return null;
        }

        void Report(XObject at, string text) => issues.Add(new TemplateIssue(File, TemplateXml.LineOf(at), text));
    }
}
