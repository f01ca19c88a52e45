namespace Movra.Packer.Sounds;

/// <summary>
/// Describes how a sound is made. <c>Tempo</c> is in beats a minute, and <c>Room</c> is the strength of the reverb.
/// Notes that still ring at the end of a loop continue over its beginning, so that the loop has no audible seam.
/// </summary>
public sealed record SoundDefinition(
    IReadOnlyList<Track> Tracks, double Tempo = 120, double Room = 0.12, double Volume = 0.6,
    bool Loop = false);
