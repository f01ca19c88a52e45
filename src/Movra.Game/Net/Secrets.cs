using System.Text.RegularExpressions;

namespace Movra.Game;

/// <summary>Hides what signs a player in from texts that are logged or reported.</summary>
public static partial class Secrets
{
    private const string Names = "(?:[a-z_]*(?:token|password|ticket)|pw|userPW|userID|madid)";

    /// <summary>The text with a mask for the value of every secret, in an address or in JSON, however often that was quoted.</summary>
    public static string Mask(string text) => InJson().Replace(InAddress().Replace(text, "$1***"), "$1***");

    [GeneratedRegex($@"([?&](?:{Names}|uid|fid)=)[^&\s""]+", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex InAddress();

    // A value ends with the same quotation mark that begins it; a cut text may lack it.
    [GeneratedRegex($@"((\\*""){Names}\2\s*:\s*)(?:\2.*?(?:(?<!\\)\2|$)|[^\s,}}\]""\\]+)",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.Singleline)]
    private static partial Regex InJson();
}
