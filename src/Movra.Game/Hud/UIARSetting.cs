namespace Movra.Game;

/// <summary>Settings for photos and videos of the augmented-reality view.</summary>
[RequiresChild("checkbox1/toggle", typeof(Toggle))]
[RequiresChild("checkbox2/toggle", typeof(Toggle))]
[RequiresChild("audioMicrophone/toggle", typeof(Toggle))]
public class UIARSetting : XUI
{
    // Keys of the player's settings.
    public const string HideLogo = "HIDE_LOGO_IN_AR";
    public const string HideCode = "HIDE_QR_IN_AR";
    public const string Audio = "AR_RECORD_AUDIO_TYPE";

    private static readonly (string Toggle, string Setting, int OnValue)[] s_settings =
    [
        ("checkbox1/toggle", HideLogo, 1), ("checkbox2/toggle", HideCode, 1),
        ("audioMicrophone/toggle", Audio, (int)AudioRecordType.Microphone),
    ];

    public UIARSetting() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static PlayerLocalStorageController Storage => GlobalManager.main_actor!.GetPlayerLocalStorageController();

    public static void ShowUI() => UIMgr.instance.ShowUI("ARSettingUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var (toggle, setting, onValue) in s_settings)
            xWidget<Toggle>(toggle).SetSilently(Storage.GetInt(setting) == onValue);
        xSubObject("films").SetActive(ARState.systemLevel > 0);
        FindWidget<Toggle>("audioMute/toggle")?.SetSilently(Storage.GetInt(Audio) != (int)AudioRecordType.Microphone);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (toggle, setting, onValue) in s_settings)
        {
            xWidget<Toggle>(toggle).Handlers.Add(isOn =>
            {
                Storage.SetInt(setting, isOn ? onValue : 0);
                Storage.Save();
            });
        }
    }
}
