using System.Globalization;

namespace Movra.Packer.Sounds;

/// <summary>Converts the written notes and chords of a track into pitches.</summary>
internal static class Score
{
    private const string NoteNames = "C D EF G A B";

    /// <summary>
    /// Returns the pitch of each note in hertz, and its start and length in beats. Throws a
    /// <see cref="FormatException"/> for anything that isn't a note.
    /// </summary>
    public static List<(double Pitch, double Start, double Length)> Read(Track track)
    {
        var notes = new List<(double, double, double)>();
        var beat = track.At;
        if (track.Chords == null)
        {
            foreach (var (name, length) in SplitLengths(track.Notes, 1))
            {
                if (name != "-")
                    notes.Add((PitchOf(ParseNote(name)), beat, length));
                beat += length;
            }

            return notes;
        }

        var pattern = SplitLengths(track.Notes, 1).ToList();
        foreach (var (chord, beats) in SplitLengths(track.Chords, 4))
        {
            var (root, isMinor) = (ParseSemitone(chord, out var rest), rest.StartsWith('m'));
            int[] scale = isMinor ? [0, 2, 3, 5, 7, 8, 10] : [0, 2, 4, 5, 7, 9, 11];
            double offset = 0;
            for (var i = 0; offset < beats; i++)
            {
                var (note, length) = pattern[i % pattern.Count];
                if (note != "-")
                {
                    var degree = int.Parse(note, CultureInfo.InvariantCulture) - 1;
                    notes.Add((PitchOf((track.Octave + 1) * 12 + root + degree / 7 * 12 + scale[degree % 7]),
                        beat + offset, length));
                }

                offset += length;
            }

            beat += beats;
        }

        return notes;
    }

    private static IEnumerable<(string Name, double Length)> SplitLengths(string text, double length)
    {
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var slash = word.IndexOf('/');
            yield return slash < 0
                ? (word, length)
                : (word[..slash], double.Parse(word[(slash + 1)..], CultureInfo.InvariantCulture));
        }
    }

    private static int ParseNote(string name)
    {
        var note = ParseSemitone(name, out var octave);
        return (int.Parse(octave, CultureInfo.InvariantCulture) + 1) * 12 + note;
    }

    private static int ParseSemitone(string name, out string rest)
    {
        var note = NoteNames.IndexOf(name[0]);
        if (note < 0 || name[0] == ' ')
            throw new FormatException($"\"{name}\" is not a note");
        rest = name[1..];
        if (rest is ['#' or 'b', ..])
        {
            note += rest[0] == '#' ? 1 : -1;
            rest = rest[1..];
        }

        return note;
    }

    private static double PitchOf(int note) => 440 * Math.Pow(2, (note - 69) / 12.0);
}
