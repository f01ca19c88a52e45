namespace Movra.Game;

public partial class LocalizationMgr
{
    private const string UnknownLanguage = "Unknown";

    /// <summary>The English name of the device's language, "Unknown" when the list of codes lacks it.</summary>
    private static string DeviceLanguage
    {
        get
        {
            var locale = DeviceLocale;
            if (locale.StartsWith("zh", StringComparison.Ordinal))
                return locale.Contains("TW") || locale.Contains("HK") ? "ChineseTraditional" : "ChineseSimplified";
            return s_deviceCodes.FirstOrDefault(l => l.Value == DeviceCode).Key ?? UnknownLanguage;
        }
    }

    /// <summary>The two letters of the device's language, also of one that has no name here.</summary>
    private static string DeviceCode => DeviceLocale.Split('_', '.', '-')[0] is { Length: 2 } code ? code : "";

    private static string DeviceLocale =>
        Environment.GetEnvironmentVariable("LC_ALL") is { Length: > 0 } all ? all : Environment.GetEnvironmentVariable("LANG") ?? "";
}
