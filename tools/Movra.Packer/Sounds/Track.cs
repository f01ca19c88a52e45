namespace Movra.Packer.Sounds;

/// <summary>
/// The part of one instrument in a sound, which begins at the beat <c>At</c>. The notes "A4 C5/2 -/4" are A4 for one
/// beat, C5 for two beats and a rest of four beats. With chords such as "Dm C F/8", the notes are a pattern that is
/// repeated over each chord: "1 3 5 8/2" are steps of the chord's scale. Each chord lasts four beats unless a slash
/// says otherwise.
/// </summary>
public sealed record Track(string Voice, string Notes, string? Chords = null, double Volume = 1, int Octave = 3,
    double At = 0);
