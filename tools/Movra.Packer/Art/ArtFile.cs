using System.Xml;
using System.Xml.Linq;

namespace Movra.Packer.Art;

/// <summary>
/// A file of drawings. A <c>&lt;look name="gold" .../&gt;</c> holds attributes that drawings take over with <c>look="gold"</c>;
/// what a drawing sets itself wins.
/// </summary>
public static class ArtFile
{
    public static IReadOnlyList<Drawing> Read(string file, ArtTools tools)
    {
        var root = Load(file);
        var looks = new Dictionary<string, XElement>();
        foreach (var look in root.Elements("look").ToList())
        {
            ApplyLooks(look, looks);
            looks[(string?)look.Attribute("name") ?? throw ContentFault.At(look, "a look needs a name")] = look;
            look.Remove();
        }

        foreach (var element in root.Descendants())
            ApplyLooks(element, looks);
        return [.. root.Elements().Select(e => new Drawing(e, tools))];
    }

    public static XElement Load(string file)
    {
        try
        {
            return XDocument.Load(file, LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root!;
        }
        catch (XmlException e)
        {
            throw new ContentFault(file, e.LineNumber, e.Message);
        }
    }

    private static void ApplyLooks(XElement element, Dictionary<string, XElement> looks)
    {
        if (element.Attribute("look") is not { } names)
            return;
        foreach (var name in names.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Reverse())
        {
            if (!looks.TryGetValue(name, out var look))
                throw ContentFault.At(names, $"there is no look \"{name}\"");
            foreach (var attribute in look.Attributes().Where(a => a.Name != "name" && a.Name != "look" && element.Attribute(a.Name) == null))
                element.Add(new XAttribute(attribute));
        }
    }
}
