using System.Text;
using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>What the attributes of one template file may refer to, at one place where the file is used.</summary>
internal sealed class TemplateScope(
    string file, IReadOnlyDictionary<string, string> values, XElement? use = null, TemplateScope? user = null)
{
    public string File => file;

    /// <summary>The element that uses this file as a part: its children fill the slot.</summary>
    public XElement? UsageElement => use;

    /// <summary>The file that holds that element.</summary>
    public TemplateScope? OuterScope => user;

    /// <summary>Where references by path start.</summary>
    public TemplateNode? Root { get; set; }

    /// <summary>The slots that the file has; that without a name is "".</summary>
    public HashSet<string> Slots { get; } = [];

    /// <summary>Whether a parameter names a slot, so that those it doesn't name now aren't there.</summary>
    public bool ChoosesSlots { get; set; }

    /// <summary>True in a file and in the parts that it is made of.</summary>
    public bool IsWithin(string other) => file == other || (user?.IsWithin(other) ?? false);

    /// <summary>Puts parameters and theme values in place of their "{name}"; other braces stay.</summary>
    public string Fill(string text)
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
