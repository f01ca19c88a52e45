using System.Text;

namespace Movra.Game;

// Formats large numbers with the units of the language, and times of the server.
public partial class LocalizationMgr
{
    public static string FormatNumber(int n) => FormatNumber((float)n);

    /// <summary>
    /// Shortens a number: 2,500,000 becomes "2M500K" and 1050 becomes "1.05K", if the language shows that many decimal
    /// places.
    /// </summary>
    public static string FormatNumber(float n) => Format(n, 0, ".0");

    /// <summary>
    /// Like <see cref="FormatNumber(float)"/>, but without ".0" if the remainder is too small to show.
    /// </summary>
    public static string FormatNumberByResource(float n) => Format(n, 100, "");

    /// <summary>Converts hours of the server's day to times in the device's time zone.</summary>
    public static string FormatServerHours(List<int> hours)
    {
        var today = TimeMgr.instance.serverUTCTime.Date;
        return string.Join(',', hours.Select(hour =>
            TimeMgr.instance.ServerHoursToLocalHours(today.AddHours(hour)).ToString("t",
                CultureInfo.InvariantCulture)));
    }

    /// <summary>Logs a sample of times. Called by the debugging tools.</summary>
    public void Test() => Log.Info(FormatServerHours([8, 12, 21]));

    private static string Format(float n, int defaultPrecision, string smallRemainderText)
    {
        var value = (long)MathF.Round(n);
        var row = ConfigManager.GetConfig("locale_num", language)
            ?? ConfigManager.GetConfig("locale_num", DEFAULT_LANGUAGE)
            ?? JsonTree.Empty;
        var smallest = row.GetInt("unit_1_val");
        var text = new StringBuilder();
        if (value > smallest)
        {
            var precision = row.GetInt("precision", defaultPrecision);
            var remainder = value;
            for (var k = 3; k >= 1; k--)
            {
                var name = row.GetString($"unit_{k}");
                var unit = row.GetInt64($"unit_{k}_val");
                if (name == "" || unit < 1 || remainder < unit)
                    continue;
                text.Append(remainder / unit);
                remainder %= unit;
                if (k == 1 && remainder > 0 && precision >= 1)
                    text.Append(remainder < precision ? smallRemainderText : Fraction(remainder, precision, unit));
                text.Append(name);
            }
        }
        return text.Length > 0 ? text.ToString() : value.ToString(CultureInfo.InvariantCulture);
    }

    private static string Fraction(long remainder, int precision, long unit)
    {
        var text = ".";
        for (var digit = unit / 10; remainder < digit; digit /= 10)
            text += "0";
        return text + remainder / precision;
    }
}
