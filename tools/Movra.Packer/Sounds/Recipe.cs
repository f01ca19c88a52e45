namespace Movra.Packer.Sounds;

/// <summary>
/// Describes how a sound is made. The end of a loop fades out over its beginning, so that nobody hears the seam.
/// </summary>
public sealed record Recipe(IReadOnlyList<Track> Tracks, double Tempo = 120, double Room = 0.12, double Volume = 0.6,
    bool Loop = false);
