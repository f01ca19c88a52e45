using System.Globalization;

namespace Movra.Packer.Sounds;

/// <summary>Reads notes and chords.</summary>
internal static class Score
{
    private const string Names = "C D EF G A B";

    /// <summary>
    /// Pitches in hertz with start and length in beats. A mistake ends in a <see cref="FormatException"/>.
    /// </summary>
    public static List<(double Pitch, double Start, double Length)> Read(Track track)
    {
        var notes = new List<(double, double, double)>();
        var at = track.At;
        if (track.Chords == null)
        {
            foreach (var (name, length) in Words(track.Notes, 1))
            {
                if (name != "-")
                    notes.Add((Pitch(Note(name)), at, length));
                at += length;
            }

            return notes;
        }

        var figure = Words(track.Notes, 1).ToList();
        foreach (var (chord, beats) in Words(track.Chords, 4))
        {
            var (root, minor) = (Step(chord, out var rest), rest.StartsWith('m'));
            int[] scale = minor ? [0, 2, 3, 5, 7, 8, 10] : [0, 2, 4, 5, 7, 9, 11];
            double into = 0;
            for (var i = 0; into < beats; i++)
            {
                var (step, length) = figure[i % figure.Count];
                if (step != "-")
                {
                    var degree = int.Parse(step, CultureInfo.InvariantCulture) - 1;
                    notes.Add((Pitch((track.Octave + 1) * 12 + root + degree / 7 * 12 + scale[degree % 7]),
                        at + into, length));
                }

                into += length;
            }

            at += beats;
        }

        return notes;
    }

    private static IEnumerable<(string Name, double Length)> Words(string text, double length)
    {
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var slash = word.IndexOf('/');
            yield return slash < 0
                ? (word, length)
                : (word[..slash], double.Parse(word[(slash + 1)..], CultureInfo.InvariantCulture));
        }
    }

    private static int Note(string name)
    {
        var step = Step(name, out var octave);
        return (int.Parse(octave, CultureInfo.InvariantCulture) + 1) * 12 + step;
    }

    private static int Step(string name, out string rest)
    {
        var step = Names.IndexOf(name[0]);
        if (step < 0 || name[0] == ' ')
            throw new FormatException($"\"{name}\" is no note");
        rest = name[1..];
        if (rest is ['#' or 'b', ..])
        {
            step += rest[0] == '#' ? 1 : -1;
            rest = rest[1..];
        }

        return step;
    }

    private static double Pitch(int note) => 440 * Math.Pow(2, (note - 69) / 12.0);
}
