using System.Text;

namespace Movra.Engine.Widgets;

/// <summary>
/// The tags that texts can contain: "[RRGGBB]" for a colour; "[b]", "[u]", "[s]", "[sub]" and "[sup]" for styles, which
/// end with "[/b]" and so on; "[url=...]" for a link, which ends with "[/url]". "[-]" ends the last colour or link. Any
/// other bracket is shown as it is.
/// </summary>
public static class Markup
{
    /// <summary>An invisible character. After a bracket, it keeps the bracket from being read as a tag.</summary>
    private const char WordJoiner = '\u2060';

    /// <summary>Returns the text without its tags.</summary>
    public static string Strip(string text)
    {
        if (!text.Contains('['))
            return text;
        var plain = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length;)
        {
            if (text[i] == '[' && TryRead(text, i, out var tag))
                i += tag.Length;
            else
                plain.Append(text[i++]);
        }
        return plain.ToString();
    }

    /// <summary>
    /// Returns a text, such as a player's name, in a form that is shown exactly as it is, even if it contains tags.
    /// </summary>
    public static string Escape(string text) => text.Replace("[", "[" + WordJoiner);

    internal static bool TryRead(string text, int index, out MarkupTag tag)
    {
        tag = default;
        var end = text.IndexOf(']', index + 1);
        if (end < 0)
            return false;
        var body = text.AsSpan(index + 1, end - index - 1);
        var length = end - index + 1;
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
        if (body.Length > 4 || !TryFind(body, out var kind, out var isClosing))
            return false;
        tag = new MarkupTag(kind, length) { IsClosing = isClosing };
        return true;
    }

    private static bool TryFind(ReadOnlySpan<char> body, out MarkupKind kind, out bool isClosing)
    {
        isClosing = body is ['/', ..];
        if (isClosing)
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
        return kind != MarkupKind.None && (isClosing ? kind != MarkupKind.End : kind != MarkupKind.LinkEnd);
    }
}
