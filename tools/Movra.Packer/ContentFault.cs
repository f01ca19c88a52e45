using System.Xml;
using System.Xml.Linq;

namespace Movra.Packer;

/// <summary>Something wrong in the content, with the place where it is written.</summary>
public sealed class ContentFault(string file, int line, string message) : Exception(message)
{
    public string File => file;

    public int Line => line;

    public static ContentFault At(XObject node, string message)
    {
        var path = node.Document?.BaseUri is { Length: > 0 } uri ? new Uri(uri).LocalPath : "";
        return new ContentFault(path, node is IXmlLineInfo info ? info.LineNumber : 0, message);
    }

    /// <summary>The form in which build tools recognise an error and open its file.</summary>
    public override string ToString() => $"{file}({Math.Max(line, 1)}): error CONTENT: {Message}";
}
