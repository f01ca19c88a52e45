using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>What players write. Of all marks only a link to a place counts; the rest is shown as it stands.</summary>
public static partial class ChatText
{
    private const string LinkColor = "[00829E]";

    [GeneratedRegex(@"\[url='(?<link>event:KINGDOM_POS,[0-9]{1,4},[0-9]{1,4},[0-9]{1,4})'\](?<text>.*?)\[-\](\[-\])?")]
    private static partial Regex PlaceLink { get; }

    [GeneratedRegex("K:([0-9]{1,3}) X:([0-9]{1,4}) Y:([0-9]{1,4})")]
    private static partial Regex TypedPlace { get; }

    [GeneratedRegex("^#([0-9]{1,2})#$")]
    private static partial Regex LoneEmoticon { get; }

    /// <summary>What goes out for a typed text.</summary>
    /// <param name="link">The opening mark of a link that the text was offered with.</param>
    public static string Compose(string typed, string link = "")
    {
        var text = Markup.Strip(typed).Trim();
        return text != "" && link != "" ? $"{link}{text}[-]"
            : TypedPlace.Replace(text, $"[url='event:KINGDOM_POS,$1,$2,$3']{LinkColor}$0[-][-]");
    }

    /// <summary>Ready for a label.</summary>
    public static string Shown(string content)
    {
        var (shown, end) = ("", 0);
        content = LoneEmoticon.Replace(content, "{e$1}");
        foreach (Match link in PlaceLink.Matches(content))
        {
            shown += Markup.Escape(content[end..link.Index]) + LinkColor
                + Markup.Escape(Markup.Strip(link.Groups["text"].Value)) + "[-]";
            end = link.Index + link.Length;
        }
        return shown + Markup.Escape(content[end..]);
    }

    /// <summary>The first place that a text leads to, for <see cref="Links"/>.</summary>
    public static string? LinkOf(string content) =>
        PlaceLink.Match(content) is { Success: true } link ? link.Groups["link"].Value : null;
}
