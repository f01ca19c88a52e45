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

    /// <summary>The root element; throws an <see cref="XmlException"/> for malformed text.</summary>
    public static XElement Parse(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml), s_settings);
        return XDocument.Load(reader, LoadOptions.SetLineInfo).Root!;
    }

    public static int LineOf(XObject? at) => at is IXmlLineInfo info ? info.LineNumber : 0;
}
