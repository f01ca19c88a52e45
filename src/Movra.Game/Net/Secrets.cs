using System.Buffers;
using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Masks credentials and purchase receipts in texts that are logged or reported.</summary>
public static partial class Secrets
{
    /// <summary>
    /// The last parts of the names of secrets, as in "access_token". In URLs "uid" and "fid" are secrets too, because
    /// they identify the login there.
    /// </summary>
    private const string Names =
        "token|password|ticket|pw|userID|madid|security_code|as_id|login_d_uid|purchaseJson|user_data|cells|sign";

    private static readonly SearchValues<string> s_hints =
        SearchValues.Create([.. Names.Split('|'), "uid=", "fid=", "info\":\"", "info\\\":\\\""],
            StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Replaces the value of every secret by "***", in URLs and in JSON, even JSON within the strings of other JSON.
    /// </summary>
    public static string Mask(string text) => text.AsSpan().ContainsAny(s_hints)
        ? SecretsInJson().Replace(SecretsInUrl().Replace(text, "$1***"), "$1***")
        : text;

    [GeneratedRegex($@"([?&](?:\w*(?:{Names})|uid|fid)=)[^&\s""]+",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SecretsInUrl();

    // A string ends with the same quotation mark that begins it, with the same number of backslashes. The end is
    // missing if the text was truncated. "info" is masked only if its value is a string, because that is a purchase
    // receipt.
    [GeneratedRegex($@"((\\*"")(?:\w*(?:{Names})|info(?=\2:\2))\2\s*:\s*)(?:\2.*?(?:(?<!\\)\2|$)|[^\s,}}\]""\\]+)",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex SecretsInJson();
}
