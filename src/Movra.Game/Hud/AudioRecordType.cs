namespace Movra.Game;

/// <summary>The sound of a recorded film.</summary>
public enum AudioRecordType
{
    Mute = 0,
    GameBackgroundMusic = 1,
    Microphone = 2,
}
