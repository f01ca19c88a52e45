using System.Buffers;
using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Masks credentials and purchase receipts in texts that are logged or reported.</summary>
public static partial class Secrets
{
    /// <summary>
    /// How the names of secrets end. In URLs "uid" and "fid" are secrets too: there they hold the login.
    /// </summary>
    private const string Names =
        "token|password|ticket|pw|userID|madid|security_code|as_id|login_d_uid|purchaseJson|user_data|cells|sign";

    private static readonly SearchValues<string> s_hints =
        SearchValues.Create([.. Names.Split('|'), "uid=", "fid=", "info\":\"", "info\\\":\\\""],
            StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Replaces the value of every secret by "***", in URLs and in JSON, even JSON within the strings of other JSON.
    /// </summary>
    public static string Mask(string text) =>
        text.AsSpan().ContainsAny(s_hints) ? InJson().Replace(InAddress().Replace(text, "$1***"), "$1***") : text;

    [GeneratedRegex($@"([?&](?:\w*(?:{Names})|uid|fid)=)[^&\s""]+",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex InAddress();

    // A string ends with the quotation mark that begins it, escaped alike; in a truncated text the end may be missing.
    // "info" is masked only where it is a string: that is a purchase receipt.
    [GeneratedRegex($@"((\\*"")(?:\w*(?:{Names})|info(?=\2:\2))\2\s*:\s*)(?:\2.*?(?:(?<!\\)\2|$)|[^\s,}}\]""\\]+)",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex InJson();
}
