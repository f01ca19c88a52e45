namespace Movra.Game;

/// <summary>The client's version.</summary>
public static class VersionNo
{
    public const int CORE_MAJOR = 0;
    public const int CORE_MINOR = 1;
    public const int CORE_PATCH = 4;
    public const int RELEASE_NO = 114;

    public static int core_version { get; } = StringToInt(core_version_string);

    public static string core_version_string => $"{CORE_MAJOR}.{CORE_MINOR}.{CORE_PATCH}";

    public static int release_no => RELEASE_NO;

    /// <summary>
    /// Converts a version to a number, so that versions can be compared. Ignores all parts after the third; a part that
    /// isn't a number counts as 0.
    /// </summary>
    public static int StringToInt(string text)
    {
        var number = 0;
        foreach (var part in text.Split('.').Take(3))
            number = number * 256 + (int.TryParse(part, CultureInfo.InvariantCulture, out var n) ? n : 0);
        return number;
    }
}
