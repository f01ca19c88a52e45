namespace Movra.Game;

/// <summary>
/// Parses decimal numbers with a fixed order of operations. The results must never change, even where the last bit
/// isn't rounded correctly, because replays of battles depend on the exact values.
/// </summary>
internal static class DoubleParser
{
    private const int PowerCount = 63;

    // Entry k is 10^-k, calculated by repeated division.
    private static readonly double[] pow10CacheD = new double[PowerCount];

    // Entry k is the double nearest to 10^k.
    private static readonly double[] pow10CacheM = new double[PowerCount];

    static DoubleParser()
    {
        pow10CacheD[0] = 1;
        for (var k = 1; k < PowerCount; k++)
            pow10CacheD[k] = pow10CacheD[k - 1] / 10;
        for (var k = 0; k < PowerCount; k++)
            pow10CacheM[k] = double.Parse($"1e{k}", CultureInfo.InvariantCulture);
    }

    public static bool TryParse(ReadOnlySpan<char> text, out double result)
    {
        result = double.NaN;
        if (text.IsEmpty)
            return false;
        var i = text[0] is '+' or '-' ? 1 : 0;
        double mantissa = 0;
        var decimals = 0;
        var hasPoint = false;
        var exponent = 0;
        for (; i < text.Length; i++)
        {
            var c = text[i];
            if (char.IsAsciiDigit(c))
            {
                mantissa = mantissa * 10 + (c - '0');
                if (hasPoint)
                    decimals++;
            }
            else if (c == '.' && !hasPoint)
            {
                hasPoint = true;
            }
            else if (c is 'e' or 'E' && TryParseExponent(text[(i + 1)..], out exponent))
            {
                break;
            }
            else
            {
                return false;
            }
        }
        var power = (long)exponent - decimals;
        if (Math.Abs(power) >= PowerCount)
            return false;
        result = (text[0] == '-' ? -mantissa : mantissa) * (power < 0 ? pow10CacheD[-power] : pow10CacheM[power]);
        return true;
    }

    private static bool TryParseExponent(ReadOnlySpan<char> text, out int exponent)
    {
        exponent = 0;
        return text.IsEmpty
            || int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out exponent);
    }
}
