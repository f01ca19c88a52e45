namespace Movra.Game;

internal static class LongParser
{
    /// <summary>
    /// Parses an integer with an optional sign. Values beyond 2^53 are rounded to the precision of a double.
    /// </summary>
    public static bool TryParse(ReadOnlySpan<char> text, out long result)
    {
        result = 0;
        if (text.IsEmpty)
            return false;
        var negative = text[0] == '-';
        double mantissa = 0;
        foreach (var c in text[0] is '+' or '-' ? text[1..] : text)
        {
            if (!char.IsAsciiDigit(c))
                return false;
            mantissa = mantissa * 10 + (c - '0');
        }
        result = (long)(negative ? -mantissa : mantissa);
        return true;
    }
}
