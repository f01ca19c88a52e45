namespace Movra.Game;

/// <summary>
/// The version of the battle's rules and tables, raised with whatever changes the course of battles. A record is run
/// again only by those that it fits.
/// </summary>
public static class BattleCodeVersionNo
{
    public const int CORE_MAJOR = 0;
    public const int CORE_MINOR = 0;
    public const int CORE_PATCH = 13;
    public const int RELEASE_NO = 13;

    public static int core_version => CORE_MAJOR << 16 | CORE_MINOR << 8 | CORE_PATCH;

    public static string core_version_string => $"{CORE_MAJOR}.{CORE_MINOR}.{CORE_PATCH}";

    public static int release_no => RELEASE_NO;

    /// <summary>A byte for each of the first three numbers.</summary>
    public static int StringToInt(string version)
    {
        var value = 0;
        foreach (var part in version.Split('.').Take(3))
        {
            if (!int.TryParse(part, CultureInfo.InvariantCulture, out var number))
                break;
            value = value * 256 + number;
        }
        return value;
    }
}
