namespace Movra.Game;

/// <summary>
/// The version of the battle's rules and tables. Raise it with every change that can alter the course of a battle:
/// replays recorded with an older version are no longer simulated.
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

    /// <summary>Packs the first three numbers of a version into one integer, with a byte for each.</summary>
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
