/*
 * Connects the toggles, sliders and text fields of the screen "VoiceSetUI" with OtherManager,
 * which holds the settings, and GlobalManager, which plays the music. OnStart has to run first: it
 * fetches the manager, fills m_soundRows and attaches the listeners that write changes straight to
 * both. OnShow goes the other way and copies the stored settings into the widgets, and OnClose
 * calls SaveData.
 */
namespace Movra.Game;

/// <summary>
/// Lets the player change the settings of sounds, music and the frame rate. Changes take effect at once.
/// </summary>
[RequiresChild("list2/Voice_InputUrl1/inputField", typeof(TextInput))]
[RequiresChild("list2/Voice_InputUrl2/inputField", typeof(TextInput))]
[RequiresChild("list2/Voice_InputUrl3/inputField", typeof(TextInput))]
public class UIVoiceSet : XUI
{
    private const string MusicKey = "Voice_Background2";
    private const string EffectsKey = "Voice_Sound2";
    private const string OnTab = "ON";

    /// <summary>The kinds of sound that the switch for effects also turns on or off.</summary>
    private static readonly string[] s_effectKinds = [OtherManager.Voice_Building_Task, "Voice_YuJing2",
        OtherManager.Voice_ZhuangYuan];

    /// <summary>
    /// Keyed by the name of the row's scene object, which is also the key of its setting in
    /// OtherManager; renaming a row therefore breaks its link to the setting.
    /// </summary>
    private readonly Dictionary<string, (UIToggleEx Switch, Slider Volume)> m_soundRows = [];
    private OtherManager m_settings = null!;
    private UIToggleEx m_autoFps = null!;

    public UIVoiceSet() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("VoiceSetUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
        UpdateAutoFps();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Listeners change m_settings right away, even while a slider moves, so saving waits until
        // the screen closes.
        m_settings.SaveData();
    }

    public void UpdateUI()
    {
        foreach (var key in m_soundRows.Keys)
            UpdateState(key);
    }

    public void UpdateAutoFps() => m_autoFps.SetTab(m_settings.IsAutoFps() ? OnTab : "OFF", false);

    /// <summary>Shows the current settings of a kind of sound.</summary>
    public void UpdateState(string key)
    {
        // SwitchSound also asks for kinds that may have no row here.
        if (!m_soundRows.TryGetValue(key, out var row))
            return;
        row.Switch.SetTab(m_settings.GetVoiceOnOff(key), false);
        row.Volume.SetSilently(m_settings.GetVoiceValue(key));
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_settings = OtherManager.getInstance();
        // Skips the last row, which is the frame rate.
        foreach (var row in xSubObject("panel/list").GetSubObjects().SkipLast(1))
        {
            var key = row.Name;
            var (toggle, volume) = (row.GetWidget<UIToggleEx>("SwitchOnTime"), row.GetWidget<Slider>("progress"));
            m_soundRows[key] = (toggle, volume);
            toggle.SetListener(() => SwitchSound(key, toggle.currentTab!.Name));
            volume.Handlers.Add(value => SetVolume(key, value));
        }
        m_autoFps = xWidget<UIToggleEx>("FpsSetting/SwitchOnTime");
        m_autoFps.SetListener(() =>
        {
            m_settings.SetAutoFps(m_autoFps.currentTab!.Name == OnTab);
            // Reads the setting back, so the toggle shows what the manager holds after the call.
            UpdateAutoFps();
        });
        xButton("Voice_Sound2/btn_help").SetListener(static () => UITip.ShowTextTip(Localization.Get("SetUp_tips31")));
        xButton("FpsSetting/btn_help")
            .SetListener(static () => UITip.ShowTextTip(Localization.Get("framerate_settle_tips2")));
        SetUpMusicUrl("list2/Voice_InputUrl1", static url => GlobalManager.MAIN_CITY_BGM_URL = url);
        SetUpMusicUrl("list2/Voice_InputUrl2", static url => GlobalManager.OCCUPATION_BGM_URL = url);
        SetUpMusicUrl("list2/Voice_InputUrl3", static url => GlobalManager.WORLD_BGM_URL = url);
    }

    private void SwitchSound(string key, string state)
    {
        m_settings.SetVoiceOnOff(key, state);
        // Music starts just when it is not already playing, so switching it on does not restart a
        // running track.
        if (key == MusicKey && state != OnTab)
            GlobalManager.instance.StopBackGroundMusic();
        else if (key == MusicKey && !GlobalManager.instance.IsPlayingBackground())
            GlobalManager.instance.PlayBackGroundMusic("");
        // The rows of these kinds are refreshed because their settings change along with
        // "Voice_Sound2".
        if (key == EffectsKey)
            foreach (var kind in s_effectKinds)
                UpdateState(kind);
    }

    private void SetVolume(string key, float value)
    {
        m_settings.SetVoiceValue(key, value);
        // Other kinds just store their volume; background music also needs the new value passed to
        // its player.
        if (key == MusicKey)
            GlobalManager.instance.SetBackGroundMusicVol(value);
    }

    /// <summary>Sets up a field for the URL of background music. An empty URL restores the game's own music.</summary>
    private void SetUpMusicUrl(string rowPath, Action<string> save)
    {
        var input = xWidget<TextInput>(rowPath + "/inputField");
        xButton(rowPath + "/btn").SetListener(() =>
        {
            var url = input.Text.Trim();
            // An empty field skips the check. A relative path or an ftp address brings up the
            // message and returns before save, so the previous URL stays.
            if (url.Length > 0
                && !(Uri.TryCreate(url, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https"))
            {
                UIMgr.instance.ShowMessage(Localization.Get("sound_url_wrong"));
                return;
            }
            save(url);
            if (url.Length > 0)
                GlobalManager.instance.PlayBackGroundMusicByUrl(url);
            else
                GlobalManager.instance.ReturnToDefaultMusic();
        });
    }
}
