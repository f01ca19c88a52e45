/*
 * Follows sound settings from the stored values to the screen and back: values set before the
 * screen opens must appear in it, and changes made in it must reach the preferences.
 */
using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class VoiceSetTests : ScreenTest
{
    [Fact]
    public void Settings_are_shown_changed_and_kept()
    {
        var settings = OtherManager.getInstance();
        settings.SetVoiceOnOff("Voice_YuJing2", "OFF");
        settings.SetVoiceValue("Voice_Background2", 0.25f);
        UIVoiceSet.Show();
        Frame(2);
        var screen = Screens.FindUI("VoiceSetUI")!;
        Assert.Equal(("OFF", 0.25f), (settings.GetVoiceOnOff("Voice_YuJing2"), settings.GetVoiceValue("Voice_Background2")));
        Assert.Equal(0.25f, screen.GetWidget<Slider>("Voice_Background2/progress").Value);
        Assert.Equal("OFF", Chosen("Voice_YuJing2"));

        // The switch of one row also moves others: Voice_YuJing2 was OFF and turns ON with it, and
        // OFF reaches Voice_ZhuangYuan2.
        screen.GetWidget<UIToggleEx>("Voice_Sound2/SwitchOnTime").SetTab("ON");
        Assert.Equal("ON", Chosen("Voice_YuJing2"));
        screen.GetWidget<UIToggleEx>("Voice_Sound2/SwitchOnTime").SetTab("OFF");
        Assert.Equal("OFF", Chosen("Voice_ZhuangYuan2"));
        screen.GetWidget<Slider>("Voice_Sound2/progress").Value = 0.5f;
        Screens.CloseUI("VoiceSetUI");
        Frame();
        // Reads the store directly, past the manager. The defaults "" and 0 differ from the
        // expected values, so a missing key fails.
        Assert.Equal(("OFF", 0.5f),
            (PreferenceStore.Current.GetString("_State_Voice_Sound2", ""), PreferenceStore.Current.GetFloat("_Value_Voice_Sound2", 0)));

        string Chosen(string row) => screen.GetWidget<UIToggleEx>(row + "/SwitchOnTime").currentTab!.Name;
    }
}
