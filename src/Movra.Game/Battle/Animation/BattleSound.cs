namespace Movra.Game;

/// <summary>Plays the sounds of units and effects at the volume that the player has set.</summary>
internal static class BattleSound
{
    public static void Play(AudioSource? source, AudioClip? clip, bool loop = false, float pitch = 1)
    {
        if (source == null || clip == null)
            return;
        var settings = OtherManager.getInstance();
        if (settings.GetVoiceOnOff(OtherManager.Voice_Sound) != OtherManager.State_On)
            return;
        source.Pitch = pitch;
        source.Volume = settings.GetVoiceValue(OtherManager.Voice_Sound);
        source.Clip = clip;
        source.Loop = loop;
        source.Play();
    }
}
