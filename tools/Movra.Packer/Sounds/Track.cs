namespace Movra.Packer.Sounds;

/// <summary>
/// One instrument's part of a recipe. <c>notes</c> are "A4 C5/2 -/4 E5": a pitch and its length in beats after a slash,
/// "-" for a rest. With <c>chords</c> ("Dm C F/8"), <c>notes</c> is instead a figure over each chord: "1 3 5 8/2",
/// counted in its scale.
/// </summary>
public sealed record Track(string Voice, string Notes, string? Chords = null, double Volume = 1, int Octave = 3,
    double At = 0);
