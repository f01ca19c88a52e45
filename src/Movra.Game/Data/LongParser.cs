namespace Movra.Game;

internal static class LongParser
{
    /// <summary>Digits after an optional sign. Beyond 2^53 the result is rounded as a double is.</summary>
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
