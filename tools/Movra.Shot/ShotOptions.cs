/*
 * Turns the command line into an immutable set of options, or into null if any argument is
 * unknown, incomplete or out of range. Read goes through the arguments once, looks one ahead for
 * an option's value, and replaces the record with a changed copy for each match. The choice
 * between a single screen and a folder of all screens is checked only at the end, so options may
 * come in any order.
 */
using System.Globalization;

namespace Movra.Shot;

/// <summary>The options from the command line.</summary>
internal sealed record ShotOptions
{
    public const string Usage = """
        Usage: ./shot SCREEN [ARGUMENTS] [-o FILE] [--size WxH] [--language Chinese-S]
               ./shot --all FOLDER [--only PATTERN] [--size WxH] [--language Chinese-S]

        Takes a screenshot of a screen, opened with arguments such as '{"type": 1}', or of a game state such as City.
        With --all, takes screenshots of all screens, or of those whose names match a regular expression, and lists faults.
        The data that a screen shows comes from SCREEN.json beside its template. content/README.md describes this file.
        """;

    /// <summary>The name of a screen or of a game state.</summary>
    public string Name { get; private init; } = "";

    /// <summary>
    /// The text is kept as it was given. Read checks only that it starts with a brace, not that it
    /// is valid JSON.
    /// </summary>
    public string? Arguments { get; private init; }

    public string File { get; private init; } = "shot.png";

    /// <summary>The folder for the screenshots of all screens, or null for a single screenshot.</summary>
    public string? Folder { get; private init; }

    /// <summary>A regular expression that selects the screens by their names.</summary>
    public string ScreenPattern { get; private init; } = "";

    public string Language { get; private init; } = "English";

    public int Width { get; private init; } = 640;

    public int Height { get; private init; } = 1024;

    /// <summary>Reads the command line. Returns null if it is invalid.</summary>
    public static ShotOptions? Read(ReadOnlySpan<string> args)
    {
        var options = new ShotOptions();
        for (var i = 0; i < args.Length; i++)
        {
            // An option at the end gets an empty value, fails its guard and falls through to the
            // default case, so a lone "-o" makes the command line invalid.
            var next = i + 1 < args.Length ? args[i + 1] : "";
            switch (args[i])
            {
                case "-o" when next != "":
                    options = options with { File = next };
                    i++;
                    break;
                case "--all" when next != "":
                    options = options with { Folder = next };
                    i++;
                    break;
                case "--only" when next != "":
                    options = options with { ScreenPattern = next };
                    i++;
                    break;
                case "--language" when next != "":
                    options = options with { Language = next };
                    i++;
                    break;
                // The pattern needs exactly two parts: "800x600" fits, while "800" and "1x2x3"
                // don't and end in the default case.
                case "--size" when next.Split('x') is [var w, var h] && TryParseSide(w, out var width)
                    && TryParseSide(h, out var height):
                    options = options with { Width = width, Height = height };
                    i++;
                    break;
                // The first argument without a dash becomes the name, even if it starts with a
                // brace. The JSON therefore has to follow the screen's name.
                case var name when options.Name == "" && !name.StartsWith('-'):
                    options = options with { Name = name };
                    break;
                case var json when options.Arguments == null && json.StartsWith('{'):
                    options = options with { Arguments = json };
                    break;
                default:
                    return null;
            }
        }
        // Exactly one of name and folder must be given. With neither, both comparisons are true,
        // and with both, they are false; either way they are equal and the result is null.
        return options.Name == "" == (options.Folder == null) ? null : options;
    }

    /// <summary>
    /// NumberStyles.None admits digits only, so "+640" and " 640" fail, as does 99, which is below
    /// the range.
    /// </summary>
    private static bool TryParseSide(string text, out int pixels) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out pixels) && pixels is >= 100 and <= 8000;
}
