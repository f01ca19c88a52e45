using System.Xml;
using System.Xml.Linq;

namespace Movra.Engine.Templates;

internal static class TemplateXml
{
    // Templates may come from downloaded bundles: no outside entities, no endless expansion.
    private static readonly XmlReaderSettings s_settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
    };

    /// <summary>The root element; null and an issue for malformed text.</summary>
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

    public static int LineOf(XObject? at) => at is IXmlLineInfo info ? info.LineNumber : 0;
}
