using System.Text;

namespace Movra.Game;

// Large numbers in the units of the language, and hours of the server's day.
public partial class LocalizationMgr
{
    public static string FormatNumber(int n) => FormatNumber((float)n);

    /// <summary>
    /// Two and a half million become "2M500K", 1050 becomes "1.05K" when the language shows that many places.
    /// </summary>
    public static string FormatNumber(float n) => Format(n, 0, ".0");

    /// <summary>As <see cref="FormatNumber(float)"/>, but a rest too small to show leaves no ".0".</summary>
    public static string FormatNumberByResource(float n) => Format(n, 100, "");

    /// <summary>Hours of the server's day as times of this device's clock.</summary>
    public static string FormatServerHours(List<int> hours)
    {
        var today = TimeMgr.instance.serverUTCTime.Date;
        return string.Join(',', hours.Select(hour =>
            TimeMgr.instance.ServerHoursToLocalHours(today.AddHours(hour)).ToString("t",
                CultureInfo.InvariantCulture)));
    }

    /// <summary>For the test tools.</summary>
    public void Test() => Log.Info(FormatServerHours([8, 12, 21]));

    private static string Format(float n, int defaultPrecision, string smallRest)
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
            var rest = value;
            for (var k = 3; k >= 1; k--)
            {
                var name = row.GetString($"unit_{k}");
                var unit = row.GetInt64($"unit_{k}_val");
                if (name == "" || unit < 1 || rest < unit)
                    continue;
                text.Append(rest / unit);
                rest %= unit;
                if (k == 1 && rest > 0 && precision >= 1)
                    text.Append(rest < precision ? smallRest : Fraction(rest, precision, unit));
                text.Append(name);
            }
        }
        return text.Length > 0 ? text.ToString() : value.ToString(CultureInfo.InvariantCulture);
    }

    private static string Fraction(long rest, int precision, long unit)
    {
        var text = ".";
        for (var digit = unit / 10; rest < digit; digit /= 10)
            text += "0";
        return text + rest / precision;
    }
}
