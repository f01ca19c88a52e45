using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>The chat channels.</summary>
public partial class ChatController : XActorBehaviour
{
    /// <summary>Splits a chat text into its plain "content" and the markup of its first link, "url".</summary>
    public JsonTree GetBBCodeStruct(string text)
    {
        var parts = JsonTree.Create("content", Markup.Replace(text, ""));
        if (Link.Match(text) is { Success: true } link)
            parts.SetString("url", link.Value);
        return parts;
    }

    [GeneratedRegex(@"\[url=[^\]]*\]")]
    private static partial Regex Link { get; }

    [GeneratedRegex(@"\[(url=[^\]]*|/url|[0-9A-Fa-f]{6}|-|/?[bius])\]")]
    private static partial Regex Markup { get; }
}
