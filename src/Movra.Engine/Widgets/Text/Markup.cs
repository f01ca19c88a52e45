using System.Text;

namespace Movra.Engine.Widgets;

/// <summary>
/// The marks within texts: "[RRGGBB]" for a colour, "[b]", "[u]", "[s]", "[sub]" and "[sup]" with their "[/b]" and so
/// on, "[url='...']" with "[/url]"; "[-]" ends the colour or link that began last. Any other bracket is text.
/// </summary>
public static class Markup
{
    /// <summary>Doesn't show and takes no room, but keeps a bracket from being read as a mark.</summary>
    private const char Breaker = '\u200b';

    /// <summary>The text without its marks.</summary>
    public static string Strip(string text)
    {
        if (!text.Contains('['))
            return text;
        var plain = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length;)
        {
            if (text[i] == '[' && TryRead(text, i, out var mark))
                i += mark.Length;
            else
                plain.Append(text[i++]);
        }
        return plain.ToString();
    }

    /// <summary>Makes sure that a text from elsewhere, a player's name say, is shown as it stands.</summary>
    public static string Escape(string text) => text.Replace("[", "[" + Breaker);

    internal static bool TryRead(string text, int at, out MarkupTag tag)
    {
        tag = default;
        var end = text.IndexOf(']', at + 1);
        if (end < 0)
            return false;
        var body = text.AsSpan(at + 1, end - at - 1);
        var length = end - at + 1;
        if (body.StartsWith("url=", StringComparison.OrdinalIgnoreCase))
        {
            var target = body[4..].Trim();
            tag = new MarkupTag(MarkupKind.Link, length) { Link = target.ToString() };
            return true;
        }
        if (body.Length is 6 or 8 && Color.TryParseHex(body, out var color))
        {
            tag = new MarkupTag(MarkupKind.Color, length) { Color = color };
            return true;
        }
        if (body.Length > 4 || !TryFind(body, out var kind, out var ends))
            return false;
        tag = new MarkupTag(kind, length) { Ends = ends };
        return true;
    }

    private static bool TryFind(ReadOnlySpan<char> body, out MarkupKind kind, out bool ends)
    {
        ends = body is ['/', ..];
        if (ends)
            body = body[1..];
        Span<char> name = stackalloc char[4];
        var length = body.ToLowerInvariant(name);
        kind = name[..length] switch
        {
            "-" => MarkupKind.End,
            "b" => MarkupKind.Bold,
            "u" => MarkupKind.Underline,
            "s" => MarkupKind.Strike,
            "sub" => MarkupKind.Sub,
            "sup" => MarkupKind.Sup,
            "url" => MarkupKind.LinkEnd,
            _ => MarkupKind.None,
        };
        return kind != MarkupKind.None && (ends ? kind != MarkupKind.End : kind != MarkupKind.LinkEnd);
    }
}
