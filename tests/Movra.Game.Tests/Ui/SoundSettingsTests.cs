using System.Text;
using Movra.Engine.Audio;
using Movra.Engine.Preferences;
using Movra.Engine.Tests.Web;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class SoundSettingsTests : ScreenTest
{
    [Fact]
    public void Settings_are_shown_changed_and_saved()
    {
        var settings = OtherManager.getInstance();
        settings.SetVoiceOnOff("Voice_YuJing2", "OFF");
        settings.SetVoiceValue("Voice_Background2", 0.25f);
        UIVoiceSet.Show();
        RunFrames(2);
        var screen = Screens.FindUI("VoiceSetUI")!;
        Assert.Equal(("OFF", 0.25f),
            (settings.GetVoiceOnOff("Voice_YuJing2"), settings.GetVoiceValue("Voice_Background2")));
        Assert.Equal(0.25f, screen.GetWidget<Slider>("Voice_Background2/progress").Value);
        Assert.Equal("OFF", ReadSwitch("Voice_YuJing2"));

        screen.GetWidget<UIToggleEx>("Voice_Sound2/SwitchOnTime").SetTab("ON");
        Assert.Equal("ON", ReadSwitch("Voice_YuJing2"));
        screen.GetWidget<UIToggleEx>("Voice_Sound2/SwitchOnTime").SetTab("OFF");
        Assert.Equal("OFF", ReadSwitch("Voice_ZhuangYuan2"));
        screen.GetWidget<Slider>("Voice_Sound2/progress").Value = 0.5f;
        Screens.CloseUI("VoiceSetUI");
        RunFrames();
        Assert.Equal(("OFF", 0.5f),
            (PreferenceStore.Current.GetString("_State_Voice_Sound2", ""),
                PreferenceStore.Current.GetFloat("_Value_Voice_Sound2", 0)));

        string ReadSwitch(string row) => screen.GetWidget<UIToggleEx>(row + "/SwitchOnTime").currentTab!.Name;
    }

    [Fact]
    public void The_default_music_returns_when_a_url_fails_or_is_removed()
    {
        using var server = new TestServer();
        var song = Encoding.Latin1.GetString(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "tone.wav")));
        server.Reply = request => request.StartsWith("GET /song") ? TestServer.Ok(song) : null;
        var source = Game.Object.Need<AudioSource>();
        Game.PlayCustomOrDefaultMusic("", "sound/music_main");
        UIVoiceSet.Show();
        RunFrames(2);
        var screen = Screens.FindUI("VoiceSetUI")!;

        EnterUrl($"http://{server.Address}/nothing");
        WaitFor(() => Screens.IsUIActive("AutoHiddenMessageUI"));
        screen.GetWidget<UIToggleEx>("Voice_Background2/SwitchOnTime").SetTab("OFF");
        Assert.False(Game.IsPlayingBackground());
        screen.GetWidget<UIToggleEx>("Voice_Background2/SwitchOnTime").SetTab("ON");
        WaitFor(() => Game.IsPlayingBackground() && source.Clip!.Name == "sound/music_main");

        EnterUrl($"http://{server.Address}/song.wav");
        WaitFor(() => source.Clip!.Name.EndsWith("song.wav"));
        EnterUrl("");
        WaitFor(() => source.Clip!.Name == "sound/music_main");

        // If the URL of the next music fails, its own default music plays, not the previous default.
        Game.PlayCustomOrDefaultMusic($"http://{server.Address}/nothing", "sound/music_battle");
        WaitFor(() => source.Clip!.Name == "sound/music_battle");

        void EnterUrl(string url)
        {
            screen.GetWidget<TextInput>("list2/Voice_InputUrl1/inputField").Text = url;
            Tap(screen.GetWidget<LayoutBox>("list2/Voice_InputUrl1/btn"));
        }

        void WaitFor(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
        {
            RunFrames();
            return condition();
        }, TimeSpan.FromSeconds(30)));
    }
}
