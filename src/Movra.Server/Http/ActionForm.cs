using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The fields of a request: those of the form, then those of the address.</summary>
internal sealed class ActionForm(IFormCollection form, IQueryCollection query)
{
    /// <summary>A text of more lines would push everything else off the screen.</summary>
    public const int MaxLines = 15;

    private const int MaxIdLength = 64;

    /// <summary>What keyboards write behind a symbol that is to be a picture.</summary>
    private const int Coloured = 0xfe0f;

    private const string Malformed = "msg_impossible_check";

    private static readonly SearchValues<char> s_unfitForNames =
        SearchValues.Create("[]<>{}\u034f\u115f\u1160\u17b4\u17b5\u2800\u3164\uffa0");

    /// <summary>Any text. What picks a row or a part of the player's data is read by <see cref="Id"/>.</summary>
    public string Text(string name) =>
        form.TryGetValue(name, out var value) || query.TryGetValue(name, out value) ? value.ToString() : "";

    /// <summary>
    /// Whether a text is a line that reads as it was written: nothing in it breaks, hides or turns letters. Some
    /// scripts and pictures need joiners.
    /// </summary>
    public static bool IsPlain(string text) => text.EnumerateRunes().All(static rune => rune.Value is 0x200c or 0x200d
        || Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Control or UnicodeCategory.Format
            or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator));

    /// <summary>
    /// Whether a text can be somebody's name: plain, without markup, and with no blank or mark that looks like another
    /// one, or like none. Joiners aren't seen either, but names are compared without them.
    /// </summary>
    public static bool IsName(string text)
    {
        if (!IsPlain(text) || text.Trim() != text || text.AsSpan().ContainsAny(s_unfitForNames))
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
                case UnicodeCategory.NonSpacingMark when rune.Value == Coloured && Rune.IsSymbol(letter):
                    break;
                // Accents go with any letter, other marks with those of their script, which stand near them.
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
    /// A key, or empty. Keys become parts of dotted paths, so one with a dot could lead anywhere below its place.
    /// </summary>
    public string Id(string name) => CheckId(Text(name));

    public static string CheckId(string id) =>
        id.Length <= MaxIdLength && id.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-')
            ? id
            : throw new RefusalException(Malformed);

    /// <summary>
    /// 0 for a field that is left out. One that can't be read is refused: 0 often means something, like "at once for
    /// diamonds".
    /// </summary>
    public int Int(string name) =>
        Text(name) is not { Length: > 0 } text ? 0
        : int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number
        : throw new RefusalException(Malformed);

    public int Int(string name, int min, int max) =>
        Int(name) is var number && number >= min && number <= max ? number : throw new RefusalException(Malformed);

    /// <summary>A tree of counts by key, as in {"S1":20}, without those of 0.</summary>
    public static List<(string Id, long Amount)> Counts(JsonNode? tree) =>
        [.. tree.Amounts()
            .Select(static count =>
                count.Amount is >= 0 and <= int.MaxValue ? count : throw new RefusalException(Malformed))
            .Where(static count => count.Amount > 0)];

    /// <summary>A nested tree travels as its JSON text.</summary>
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
