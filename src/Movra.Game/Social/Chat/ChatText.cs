using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>
/// Converts the texts that players write. Only links to map positions, and a text that is nothing but an emoticon,
/// become markup. Everything else is shown as typed.
/// </summary>
public static partial class ChatText
{
    private const string LinkColor = "[00829E]";

    [GeneratedRegex(@"\[url='(?<link>event:KINGDOM_POS,[0-9]{1,4},[0-9]{1,4},[0-9]{1,4})'\](?<text>.*?)\[-\](\[-\])?")]
    private static partial Regex PositionLink { get; }

    [GeneratedRegex("K:([0-9]{1,4}) X:([0-9]{1,4}) Y:([0-9]{1,4})")]
    private static partial Regex TypedPosition { get; }

    [GeneratedRegex("^#([0-9]{1,2})#$")]
    private static partial Regex LoneEmoticon { get; }

    /// <summary>
    /// Returns the text to send for what the player has typed. Removes markup, and turns typed map positions into
    /// links.
    /// </summary>
    /// <param name="link">The opening tag of a link that is put around the whole text; empty for none.</param>
    public static string Compose(string typed, string link = "")
    {
        var text = Markup.Strip(typed).Trim();
        return text != "" && link != "" ? $"{link}{text}[-]"
            : TypedPosition.Replace(text, $"[url='event:KINGDOM_POS,$1,$2,$3']{LinkColor}$0[-][-]");
    }

    /// <summary>Converts a received text to markup for a label.</summary>
    public static string ToMarkup(string content)
    {
        var (shown, end) = ("", 0);
        content = LoneEmoticon.Replace(content, "{e$1}");
        foreach (Match link in PositionLink.Matches(content))
        {
            shown += Markup.Escape(content[end..link.Index]) + $"[url={link.Groups["link"].Value}]{LinkColor}"
                + Markup.Escape(Markup.Strip(link.Groups["text"].Value)) + "[-][-]";
            end = link.Index + link.Length;
        }
        return shown + Markup.Escape(content[end..]);
    }

    /// <summary>
    /// Returns the first link to a map position in a text; null if there is none. <see cref="Links"/> can open it.
    /// </summary>
    public static string? FindLink(string content) =>
        PositionLink.Match(content) is { Success: true } link ? link.Groups["link"].Value : null;
}
