namespace Movra.Game;

/// <summary>
/// The player's settings for sound, battles and the frame rate. Changes to sound and battle settings take effect at
/// once, but are only stored by <see cref="SaveData"/> and <see cref="SaveBattleSet"/>.
/// </summary>
public sealed class OtherManager
{
    /// <summary>The setting for the sounds of tasks and buildings.</summary>
    public const string Voice_Building_Task = "Voice_Building_Task2";
    public const string Voice_ZhuangYuan = "Voice_ZhuangYuan2";

    public const string Voice_Sound = "Voice_Sound2";
    private const string BattleSetHeroHp = "Battle_Set_Hero_Hp";
    private const string BattleSetHeroHurt = "Battle_Set_Hero_Hurt";
    public const string State_On = "ON";

    private readonly JsonTree m_value_voice = new();
    private readonly JsonTree m_value_battle = new();

    public OtherManager() => init();

    /// <summary>The sound settings: music, tasks and buildings, sound effects in general, voices, alarm.</summary>
    public static IReadOnlyList<string> list_key { get; } =
        ["Voice_Background2", Voice_Building_Task, Voice_Sound, Voice_ZhuangYuan, "Voice_YuJing2"];

    /// <summary>The settings for what battles show: health bars and floating texts.</summary>
    public static IReadOnlyList<string> list_battle_key { get; } = [BattleSetHeroHp, BattleSetHeroHurt];

    /// <summary>
    /// The text that was copied last, split into its plain "content" and its link "url". Null if the text was copied
    /// with its markup.
    /// </summary>
    public JsonTree? s_translatObj { get; private set; }

    private static PreferenceStore Store => PreferenceStore.Current;

    public static OtherManager getInstance() => GameHost.Current.GetService<OtherManager>();

    public static string GetVoiceOnOffKey(string key) => "_State_" + key;

    public static string GetVoiceValueKey(string key) => "_Value_" + key;

    /// <summary>
    /// Returns the key of a battle setting. It contains the lord's id, so that every lord has separate settings.
    /// </summary>
    public static string GetBattleOnOffKey(string key)
    {
        var lordId = GlobalManager.main_actor != null
            ? GlobalManager.main_actor.FindPropController()?.GetString("lord.uid")
            : "";
        return $"{lordId}_{key}";
    }

    /// <summary>Returns "ON" or "OFF".</summary>
    public string GetVoiceOnOff(string key) => m_value_voice.GetString(GetVoiceOnOffKey(key), State_On);

    /// <summary>Returns the volume from 0 to 1.</summary>
    public float GetVoiceValue(string key) => m_value_voice.GetFloat(GetVoiceValueKey(key), 1);

    /// <summary>
    /// Turns a sound setting on or off. <see cref="Voice_Sound"/> also switches all others except the music.
    /// </summary>
    public void SetVoiceOnOff(string key, string onoff)
    {
        m_value_voice[GetVoiceOnOffKey(key)] = onoff;
        if (key != Voice_Sound)
            return;
        foreach (var other in list_key.Skip(1))
            m_value_voice[GetVoiceOnOffKey(other)] = onoff;
    }

    public void SetVoiceValue(string key, float value) => m_value_voice[GetVoiceValueKey(key)] = value;

    public void SaveData()
    {
        foreach (var key in list_key)
        {
            Store.SetString(GetVoiceOnOffKey(key), GetVoiceOnOff(key));
            Store.SetFloat(GetVoiceValueKey(key), GetVoiceValue(key));
        }
    }

    /// <summary>Loads the battle settings of the lord who is signed in.</summary>
    public void initBattleSet()
    {
        foreach (var key in list_battle_key)
            m_value_battle[GetBattleOnOffKey(key)] = Store.GetString(GetBattleOnOffKey(key), State_On);
    }

    /// <summary>Returns "ON" or "OFF", or an empty string if the lord's settings haven't been loaded yet.</summary>
    public string GetBattleOnOff(string key) => m_value_battle.GetString(GetBattleOnOffKey(key));

    public void SetBattleOnOff(string key, string state)
    {
        m_value_battle[GetBattleOnOffKey(key)] = state;
        var name = key switch
        {
            BattleSetHeroHp => "show_blood_bar",
            BattleSetHeroHurt => "show_battle_flow_text",
            _ => null,
        };
        if (name is not null)
            GlobalManager.instance.battleEventService.FireEvent(name, JsonTree.Empty);
    }

    public void SaveBattleSet()
    {
        foreach (var key in list_battle_key)
            Store.SetString(GetBattleOnOffKey(key), GetBattleOnOff(key));
    }

    /// <summary>Whether the frame rate is lowered while nothing moves.</summary>
    public bool IsAutoFps() => Store.GetInt("AutoFps") == 1;

    public void SetAutoFps(bool isOpen)
    {
        // Raise the frame rate first, because it can't be changed once the setting is off.
        if (!isOpen)
            BatteryMgr.instance.StartHighPerfMode();
        Store.SetInt("AutoFps", isOpen ? 1 : 0);
    }

    /// <summary>Copies a text to the clipboard, without the markup of chat texts.</summary>
    /// <param name="bbc">Whether to copy the text unchanged, including its markup.</param>
    public void SetSystemCopyContent(string? content, bool bbc)
    {
        if (string.IsNullOrEmpty(content))
            return;
        s_translatObj = bbc || GlobalManager.main_actor == null
            ? null
            : GlobalManager.main_actor.FindChatController()?.GetBBCodeStruct(content);
        InputState.Current.Clipboard = s_translatObj?.GetString("content") ?? content;
        UIMgr.instance.ShowMessage(Localization.Get("Invitation_tips34"));
    }

    private void init()
    {
        foreach (var key in list_key)
        {
            m_value_voice[GetVoiceOnOffKey(key)] = Store.GetString(GetVoiceOnOffKey(key), State_On);
            m_value_voice[GetVoiceValueKey(key)] = Store.GetFloat(GetVoiceValueKey(key), 1);
        }
    }
}
