namespace Movra.Game;

/// <summary>The sound of a recorded video.</summary>
public enum AudioRecordType
{
    Mute = 0,
    GameBackgroundMusic = 1,
    Microphone = 2,
}
