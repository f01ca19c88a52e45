using System.Buffers;
using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Masks credentials and purchase receipts in texts that are logged or reported.</summary>
public static partial class Secrets
{
    /// <summary>
    /// Endings of the names of secrets: "token" also covers "access_token". In URLs, "uid" and "fid" are secrets too,
    /// because they identify the login there.
    /// </summary>
    private const string SecretNames =
        "token|password|ticket|pw|userID|madid|security_code|as_id|login_d_uid|purchaseJson|user_data|cells|sign";

    private static readonly SearchValues<string> s_secretHints =
        SearchValues.Create([.. SecretNames.Split('|'), "uid=", "fid=", "info\":\"", "info\\\":\\\""],
            StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Replaces the value of every secret by "***", in URLs and in JSON, even in JSON that is a string within other
    /// JSON.
    /// </summary>
    public static string Mask(string text) => text.AsSpan().ContainsAny(s_secretHints)
        ? SecretsInJson().Replace(SecretsInUrl().Replace(text, "$1***"), "$1***")
        : text;

    [GeneratedRegex($@"([?&](?:\w*(?:{SecretNames})|uid|fid)=)[^&\s""]+",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SecretsInUrl();

    // The second group is the quotation mark that opens a string. In nested JSON it includes the backslashes before the
    // mark, and the string ends at the same sequence, or at the end of the text if that was truncated. "info" is masked
    // only if its value is a string, because it is a purchase receipt then.
    [GeneratedRegex(
        $@"((\\*"")(?:\w*(?:{SecretNames})|info(?=\2:\2))\2\s*:\s*)(?:\2.*?(?:(?<!\\)\2|$)|[^\s,}}\]""\\]+)",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex SecretsInJson();
}
