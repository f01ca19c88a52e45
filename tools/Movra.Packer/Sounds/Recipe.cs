namespace Movra.Packer.Sounds;

/// <summary>How a sound is made. A loop's end rings on over its beginning, so that nobody hears the seam.</summary>
public sealed record Recipe(IReadOnlyList<Track> Tracks, double Tempo = 120, double Room = 0.12, double Volume = 0.6,
    bool Loop = false);
