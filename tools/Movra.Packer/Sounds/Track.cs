namespace Movra.Packer.Sounds;

/// <summary>
/// The part of one instrument in a sound. <c>notes</c> such as "A4 C5/2 -/4 E5" are pitches, each with its length in
/// beats after a slash (1 if there is none); "-" is a rest. With <c>chords</c> such as "Dm C F/8" (4 beats
/// each unless a slash says otherwise), the notes are a pattern that is repeated over each chord: "1 3 5 8/2" are steps
/// of the chord's scale.
/// </summary>
public sealed record Track(string Voice, string Notes, string? Chords = null, double Volume = 1, int Octave = 3,
    double At = 0);
