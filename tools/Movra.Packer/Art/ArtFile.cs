using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Movra.Packer.Art;

/// <summary>
/// A file of drawings, with what spares repeating: <c>&lt;look name="gold" .../&gt;</c> holds attributes that drawings take over with
/// <c>look="gold"</c>; a <c>&lt;group .../&gt;</c> gives its attributes to the drawings in it;
/// <c>&lt;each of="red #f00; blue #00f"></c> repeats its drawings with the words in place of <c>{0} {1}</c>, and
/// <c>in="colours"</c> does so with the words of a <c>&lt;list name="colours" of="..."/></c>.
/// What a drawing sets itself wins.
/// </summary>
public static partial class ArtFile
{
    private static readonly HashSet<string> s_attributes =
    [
        .. ("at canvas corners cut distance edge even fill flip floor font foot from gloss in inner letters look name of on "
            + "opacity path pose radius ramp rim seed shadow size slice spacing sun text tint turn unit view").Split(' '),
    ];

    public static IReadOnlyList<Drawing> Read(string file, ArtTools tools)
    {
        var root = Load(file);
        // What stands in a model is a template.
        ContentException.Collect(root.Descendants().Where(static e => !e.Ancestors("model").Any()).Attributes(),
            static a =>
            s_attributes.Contains(a.Name.LocalName)
            ? a : throw ContentException.At(a, $"drawings have no \"{a.Name}\""));
        Repeat(root);
        foreach (var group in root.Elements("group").ToList())
        {
            foreach (var element in group.Elements())
                Inherit(element, group);
            group.ReplaceWith(TakeOut(group.Elements()));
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
        return ContentException.Collect(root.Elements(), e => new Drawing(e, tools));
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

    private static void Repeat(XElement root)
    {
        var lists = root.Elements("list").ToDictionary(l => (string?)l.Attribute("name") ?? "", l => (string?)l.Attribute("of") ?? "");
        root.Elements("list").Remove();
        foreach (var each in root.Descendants("each").ToList())
        {
            var rows = (string?)each.Attribute("of") ?? lists.GetValueOrDefault((string?)each.Attribute("in") ?? "")
                ?? throw ContentException.At(each, "there is no list for this");
            foreach (var row in rows.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                var words = row.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                foreach (var element in each.Elements())
                {
                    var copy = new XElement(element);
                    copy.AddAnnotation(element);
                    foreach (var attribute in copy.DescendantsAndSelf().Attributes())
                        attribute.Value = Word().Replace(attribute.Value, m =>
                            int.Parse(m.ValueSpan[1..^1], CultureInfo.InvariantCulture) is var i && i < words.Length
                                ? words[i]
                                : throw ContentException.At(element, $"\"{row}\" has no word {i}"));
                    each.AddBeforeSelf(copy);
                }
            }

            each.Remove();
        }
    }

    private static XElement[] TakeOut(IEnumerable<XElement> elements)
    {
        var taken = elements.ToArray();
        foreach (var element in taken)
            element.Remove();
        return taken;
    }

    private static void Inherit(XElement element, XElement from)
    {
        foreach (var attribute in from.Attributes().Where(a => a.Name != "name" && element.Attribute(a.Name) == null))
            element.Add(new XAttribute(attribute));
    }

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Word();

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
