using System.Text;
using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>
/// One use of a template file, with the parameters and objects that the attributes in the file can refer to.
/// </summary>
internal sealed class TemplateScope(
    string file, IReadOnlyDictionary<string, string> values, XElement? usageElement = null,
    TemplateScope? outerScope = null)
{
    public string File => file;

    /// <summary>The element that uses this file as a kit part. Its children fill the part's slots.</summary>
    public XElement? UsageElement => usageElement;

    /// <summary>The scope that contains <see cref="UsageElement"/>.</summary>
    public TemplateScope? OuterScope => outerScope;

    /// <summary>The top object of the file, at which the paths of references start.</summary>
    public TemplateNode? Root { get; set; }

    /// <summary>The names of the file's slots. A slot without a name is listed as "".</summary>
    public HashSet<string> Slots { get; } = [];

    /// <summary>
    /// Whether a parameter determines the name of a slot. Different uses of the file then have different slots.
    /// </summary>
    public bool HasVariableSlots { get; set; }

    /// <summary>Whether this scope belongs to the given file, or to a part that is used in it.</summary>
    public bool IsWithin(string other) => file == other || (outerScope?.IsWithin(other) ?? false);

    /// <summary>
    /// Replaces each "{name}" by the parameter or theme value of that name. Leaves unknown names and other braces
    /// unchanged.
    /// </summary>
    public string Substitute(string text)
    {
        var open = text.IndexOf('{');
        if (open < 0)
            return text;
        var result = new StringBuilder(text.Length + 16);
        var from = 0;
        for (; open >= 0; open = text.IndexOf('{', from))
        {
            result.Append(text, from, open - from);
            var close = text.IndexOf('}', open);
            var known = close > 0 && values.TryGetValue(text[(open + 1)..close], out var value) ? value : null;
            result.Append(known ?? "{");
            from = known == null ? open + 1 : close + 1;
        }
        return result.Append(text, from, text.Length - from).ToString();
    }
}
