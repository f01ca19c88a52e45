using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The fields of a request. A field of the form takes precedence over a field of the URL's query with the same name.
/// </summary>
internal sealed class ActionForm(IFormCollection form, IQueryCollection query)
{
    /// <summary>The maximum number of lines in a text; more would push everything else off the screen.</summary>
    public const int MaxLines = 15;

    private const int MaxIdLength = 64;

    /// <summary>The variation selector that keyboards add to a symbol to turn it into an emoji.</summary>
    private const int EmojiSelector = 0xfe0f;

    private const string Malformed = "msg_impossible_check";

    private static readonly SearchValues<char> s_forbiddenInNames =
        SearchValues.Create("[]<>{}\u034f\u115f\u1160\u17b4\u17b5\u2800\u3164\uffa0");

    /// <summary>
    /// Returns the text of a field without checking it; empty if the field is missing. Use <see cref="Id"/> for keys
    /// that select a row or a part of the player's data.
    /// </summary>
    public string Text(string name) =>
        form.TryGetValue(name, out var value) || query.TryGetValue(name, out value) ? value.ToString() : "";

    /// <summary>
    /// Whether a text is a single line without control characters or invisible characters that reverse or hide letters.
    /// The joiners that some scripts and emoji need are allowed.
    /// </summary>
    public static bool IsPlain(string text) => text.EnumerateRunes().All(static rune => rune.Value is 0x200c or 0x200d
        || Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Control or UnicodeCategory.Format
            or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator));

    /// <summary>
    /// Whether a text can be a name: a single line without markup, unusual spaces, spaces at its ends, or marks that
    /// don't fit their letter. Joiners are allowed although they are invisible, because names are compared without
    /// them.
    /// </summary>
    public static bool IsName(string text)
    {
        if (!IsPlain(text) || text.Trim() != text || text.AsSpan().ContainsAny(s_forbiddenInNames))
            return false;
        var letter = default(Rune);
        foreach (var rune in text.EnumerateRunes())
        {
            switch (Rune.GetUnicodeCategory(rune))
            {
                case UnicodeCategory.Format when letter == default:
                case UnicodeCategory.SpaceSeparator when rune.Value is not (' ' or 0x3000):
                    return false;
                case UnicodeCategory.Format:
                case UnicodeCategory.NonSpacingMark when rune.Value == EmojiSelector && Rune.IsSymbol(letter):
                    break;
                // Common accents fit any letter. Other marks must be in the same range of 256 characters as the letter.
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark:
                    if (!Rune.IsLetter(letter)
                        || (rune.Value is < 0x300 or > 0x36f && letter.Value >> 8 != rune.Value >> 8))
                        return false;
                    break;
                default:
                    letter = rune;
                    break;
            }
        }
        return true;
    }

    /// <summary>
    /// Returns a key, or an empty text if the field is missing. Refuses long keys and all characters except letters,
    /// digits, "_" and "-". Keys become parts of dotted paths, so a dot could lead to other data.
    /// </summary>
    public string Id(string name) => CheckId(Text(name));

    public static string CheckId(string id) =>
        id.Length <= MaxIdLength && id.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-')
            ? id
            : throw new RefusalException(Malformed);

    /// <summary>
    /// Returns a number, or 0 if the field is missing. Refuses a text that isn't a number instead of returning 0,
    /// because 0 often has a meaning of its own, such as "at once for diamonds".
    /// </summary>
    public int Int(string name) =>
        Text(name) is not { Length: > 0 } text ? 0
        : int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number
        : throw new RefusalException(Malformed);

    public int Int(string name, int min, int max) =>
        Int(name) is var number && number >= min && number <= max ? number : throw new RefusalException(Malformed);

    /// <summary>
    /// Returns the counts in a tree such as {"S1":20}, without those that are 0. Refuses counts that are negative or
    /// too large for an int.
    /// </summary>
    public static List<(string Id, long Amount)> ParseCounts(JsonNode? tree) =>
        [.. tree.Amounts()
            .Select(static count =>
                count.Amount is >= 0 and <= int.MaxValue ? count : throw new RefusalException(Malformed))
            .Where(static count => count.Amount > 0)];

    /// <summary>Parses a field that contains JSON; returns null if it is invalid.</summary>
    public JsonNode? Tree(string name)
    {
        try
        {
            return JsonNode.Parse(Text(name), null, JsonTrees.Strict);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public IFormFile? File(string name) => form.Files[name];
}
