namespace Movra.Game;

/// <summary>
/// The player's settings for sound and music, and whether battles show health bars and floating texts.
/// </summary>
public sealed class SettingMgr
{
    private const string SoundOff = "sound_off";
    private const string MusicOff = "bgm_sound_off";

    private SettingMgr()
    {
    }

    public static SettingMgr s_inst { get; } = new();

    public bool sound_on => PreferenceStore.Current.GetInt(SoundOff) != 1;

    public bool bgm_sound_on
    {
        get => PreferenceStore.Current.GetInt(MusicOff) != 1;
        set
        {
            PreferenceStore.Current.SetInt(MusicOff, value ? 0 : 1);
            ApplyMusic();
        }
    }

    public bool showBattleBloodBar => IsShown("Battle_Set_Hero_Hp");

    public bool showBattleFlowText => IsShown("Battle_Set_Hero_Hurt");

    /// <summary>Applies the sound and music settings to the sound device.</summary>
    public void Start()
    {
        AudioMixer.Current.MasterVolume = sound_on ? 0.5f : 0;
        ApplyMusic();
    }

    private void ApplyMusic() => GlobalManager.instance.MuteBackGroundMusic(!bgm_sound_on);

    private static bool IsShown(string key) =>
        GlobalManager.main_actor == null || OtherManager.getInstance().GetBattleOnOff(key) == "ON";
}
