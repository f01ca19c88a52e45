using System.Xml;
using System.Xml.Linq;
using Movra.Engine.Assets;

namespace Movra.Engine.Templates;

internal static class TemplateXml
{
    // Forbids external entities and document types, because templates can come from downloaded bundles and entities
    // could expand endlessly.
    private static readonly XmlReaderSettings s_settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
    };

    /// <summary>Returns the root element of an XML asset. Throws an exception if the XML is malformed.</summary>
    public static XElement Read(AssetFile file)
    {
        var issues = new List<TemplateIssue>();
        return TryParse(file.ToString(), new TextAsset(file.Bytes).Text, issues)
            ?? throw new InvalidDataException(issues[0].ToString());
    }

    /// <summary>Returns the root element. If the XML is malformed, adds an issue and returns null.</summary>
    public static XElement? TryParse(string file, string xml, ICollection<TemplateIssue> issues)
    {
        try
        {
            using var reader = XmlReader.Create(new StringReader(xml), s_settings);
            return XDocument.Load(reader, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            issues.Add(new TemplateIssue(file, e.LineNumber, e.Message));
            return null;
        }
    }

    public static int LineOf(XObject? node) => node is IXmlLineInfo info ? info.LineNumber : 0;
}
