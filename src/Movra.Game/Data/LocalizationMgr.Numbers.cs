using System.Text;

namespace Movra.Game;

// Formats large numbers with the units of the player's language, and server hours as local times.
public partial class LocalizationMgr
{
    public static string FormatNumber(int n) => FormatNumber((float)n);

    /// <summary>
    /// Shortens a number with the units of the player's language: in English, 2,500,000 becomes "2M500K" and 1500
    /// becomes "1.5K".
    /// </summary>
    public static string FormatNumber(float n) => Format(n, 0, ".0");

    /// <summary>
    /// Like <see cref="FormatNumber(float)"/>, but 1050 becomes "1K" instead of "1.0K". If the language sets no
    /// "precision", it is 100 instead of 0.
    /// </summary>
    public static string FormatNumberByResource(float n) => Format(n, 100, "");

    /// <summary>Converts hours of the server's day to a list of local times, such as "08:00,12:00".</summary>
    public static string FormatServerHours(List<int> hours)
    {
        var today = TimeMgr.instance.serverUTCTime.Date;
        return string.Join(',', hours.Select(hour =>
            TimeMgr.instance.ServerHoursToLocalHours(today.AddHours(hour)).ToString("t",
                CultureInfo.InvariantCulture)));
    }

    /// <summary>Logs some server hours as local times. Called by the debugging tools.</summary>
    public void Test() => Log.Info(FormatServerHours([8, 12, 21]));

    private static string Format(float n, int defaultPrecision, string smallRemainderText)
    {
        var value = (long)MathF.Round(n);
        var row = ConfigManager.GetConfig("locale_num", language)
            ?? ConfigManager.GetConfig("locale_num", DEFAULT_LANGUAGE)
            ?? JsonTree.Empty;
        var smallestUnit = row.GetInt("unit_1_val");
        var text = new StringBuilder();
        if (value > smallestUnit)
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
                    text.Append(remainder < precision
                        ? smallRemainderText
                        : FormatFraction(remainder, precision, unit));
                text.Append(name);
            }
        }
        return text.Length > 0 ? text.ToString() : value.ToString(CultureInfo.InvariantCulture);
    }

    private static string FormatFraction(long remainder, int precision, long unit)
    {
        var text = ".";
        for (var digit = unit / 10; remainder < digit; digit /= 10)
            text += "0";
        return text + remainder / precision;
    }
}
