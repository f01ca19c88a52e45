namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>
    /// Plays a sound once, at the volume set for its kind. Returns null if that kind is switched off or there is no
    /// such sound.
    /// </summary>
    /// <param name="type">The kind of sound, one of <see cref="OtherManager.list_key"/>.</param>
    public AudioSource? PlaySound(string sound_name, string type)
    {
        var settings = OtherManager.getInstance();
        return settings.GetVoiceOnOff(type) == OtherManager.State_On
            && GlobalManager.LoadAudioClip(sound_name) is { } clip
            ? AudioMixer.Current.PlayOnce(clip, settings.GetVoiceValue(type))
            : null;
    }
}
