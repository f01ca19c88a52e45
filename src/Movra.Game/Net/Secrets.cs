using System.Buffers;
using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Hides what signs a player in or proves a purchase from texts that are logged or reported.</summary>
public static partial class Secrets
{
    /// <summary>
    /// How the names of secrets end. In an address "uid" and "fid" are secrets too: only the login has them there.
    /// </summary>
    private const string Names =
        "token|password|ticket|pw|userID|madid|security_code|as_id|login_d_uid|purchaseJson|user_data|cells|sign";

    private static readonly SearchValues<string> s_hints =
        SearchValues.Create([.. Names.Split('|'), "uid=", "fid=", "info\":\"", "info\\\":\\\""],
            StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// The text with a mask for the value of every secret, in an address or in JSON, however often that was quoted.
    /// </summary>
    public static string Mask(string text) =>
        text.AsSpan().ContainsAny(s_hints) ? InJson().Replace(InAddress().Replace(text, "$1***"), "$1***") : text;

    [GeneratedRegex($@"([?&](?:\w*(?:{Names})|uid|fid)=)[^&\s""]+",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex InAddress();

    // A value ends with the same quotation mark that begins it; a cut text may lack it. An "info" that is a text is a
    // receipt.
    [GeneratedRegex($@"((\\*"")(?:\w*(?:{Names})|info(?=\2:\2))\2\s*:\s*)(?:\2.*?(?:(?<!\\)\2|$)|[^\s,}}\]""\\]+)",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex InJson();
}
