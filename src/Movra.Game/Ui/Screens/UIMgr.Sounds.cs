namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>
    /// Plays a sound once, as loud as the player wants that kind of sound; null when it is off or missing.
    /// </summary>
    /// <param name="type">One of <see cref="OtherManager.list_key"/>.</param>
    public AudioSource? PlaySound(string sound_name, string type)
    {
        var settings = OtherManager.getInstance();
        return settings.GetVoiceOnOff(type) == OtherManager.State_On
            && GlobalManager.LoadAudioClip(sound_name) is { } clip
            ? AudioMixer.Current.PlayOnce(clip, settings.GetVoiceValue(type))
            : null;
    }
}
