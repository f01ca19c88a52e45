using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Movra.Packer.Art;

/// <summary>
/// Reads a file of drawings and expands its shorthands. <c>&lt;look name="gold" .../&gt;</c> defines attributes that
/// drawings with <c>look="gold"</c> inherit. <c>&lt;group .../&gt;</c> passes its attributes to the drawings in it.
/// <c>&lt;each of="red #f00; blue #00f"&gt;</c> repeats its drawings for each entry. In each copy, <c>{0}</c> and
/// <c>{1}</c> are replaced with the first and second word of the entry. <c>&lt;each in="colours"&gt;</c> takes the
/// entries from <c>&lt;list name="colours" of="..."/&gt;</c>. A drawing's own attributes take precedence over inherited
/// ones.
/// </summary>
public static partial class ArtFile
{
    private static readonly HashSet<string> s_attributes =
    [
        .. ("at canvas corners cut distance edge even fill flip floor font foot from gloss in inner letters look name of on "
            + "opacity path pose radius ramp rim seed shadow size slice spacing sun text tint turn unit view").Split(' '),
    ];

    public static IReadOnlyList<Drawing> Read(string file, ArtResources resources)
    {
        var root = Load(file);
        // Reports unknown attributes. Skips the content of models, which is a template and has other attributes.
        ContentException.Collect(root.Descendants().Where(static e => !e.Ancestors("model").Any()).Attributes(),
            static a =>
            s_attributes.Contains(a.Name.LocalName)
            ? a : throw ContentException.At(a, $"drawings have no attribute \"{a.Name}\""));
        ExpandRepetitions(root);
        foreach (var group in root.Elements("group").ToList())
        {
            foreach (var element in group.Elements())
                Inherit(element, group);
            group.ReplaceWith(Detach(group.Elements()));
        }

        var looks = new Dictionary<string, XElement>();
        foreach (var look in root.Elements("look").ToList())
        {
            ApplyLooks(look, looks);
            looks[(string?)look.Attribute("name") ?? throw ContentException.At(look, "a look needs a name")] = look;
            look.Remove();
        }

        foreach (var element in root.Descendants())
            ApplyLooks(element, looks);
        return ContentException.Collect(root.Elements(), e => new Drawing(e, resources));
    }

    public static XElement Load(string file)
    {
        try
        {
            return XDocument.Load(file, LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root!;
        }
        catch (XmlException e)
        {
            throw new ContentException(file, e.LineNumber, e.Message);
        }
    }

    private static void ExpandRepetitions(XElement root)
    {
        var lists = root.Elements("list").ToDictionary(l => (string?)l.Attribute("name") ?? "", l => (string?)l.Attribute("of") ?? "");
        root.Elements("list").Remove();
        foreach (var each in root.Descendants("each").ToList())
        {
            var entries = (string?)each.Attribute("of") ?? lists.GetValueOrDefault((string?)each.Attribute("in") ?? "")
                ?? throw ContentException.At(each, "<each> needs \"of\", or \"in\" with the name of a list");
            foreach (var entry in entries.Split(';',
                StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                var words = entry.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                foreach (var element in each.Elements())
                {
                    var copy = new XElement(element);
                    copy.AddAnnotation(element);
                    foreach (var attribute in copy.DescendantsAndSelf().Attributes())
                        attribute.Value = PlaceholderRegex().Replace(attribute.Value, m =>
                            int.Parse(m.ValueSpan[1..^1], CultureInfo.InvariantCulture) is var i && i < words.Length
                                ? words[i]
                                : throw ContentException.At(element, $"\"{entry}\" has no word for {{{i}}}"));
                    each.AddBeforeSelf(copy);
                }
            }

            each.Remove();
        }
    }

    private static XElement[] Detach(IEnumerable<XElement> elements)
    {
        var detached = elements.ToArray();
        foreach (var element in detached)
            element.Remove();
        return detached;
    }

    private static void Inherit(XElement element, XElement source)
    {
        foreach (var attribute in source.Attributes().Where(a => a.Name != "name" && element.Attribute(a.Name) == null))
            element.Add(new XAttribute(attribute));
    }

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex PlaceholderRegex();

    private static void ApplyLooks(XElement element, Dictionary<string, XElement> looks)
    {
        if (element.Attribute("look") is not { } names)
            return;
        foreach (var name in names.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Reverse())
        {
            if (!looks.TryGetValue(name, out var look))
                throw ContentException.At(names, $"there is no look \"{name}\"");
            Inherit(element, look);
        }
    }
}
