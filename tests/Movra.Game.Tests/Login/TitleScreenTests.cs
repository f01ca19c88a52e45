using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Login;

/// <summary>Tests the buttons of the title screen, which depend on the server's configuration.</summary>
public class TitleScreenTests : GameTest
{
    [Theory]
    [InlineData("""{}""", "enter_game")]
    [InlineData("""{"show_switch_account_ui":true}""", "switch_account enter_game")]
    [InlineData("""{"show_guest_login":true}""", "guest enter_game_2")]
    public void Only_the_configured_login_buttons_are_shown(string configuration, string expectedButtons)
    {
        var titleScreen = OpenTitle(configuration);
        string[] allButtons = ["switch_account", "enter_game", "guest", "enter_game_2"];
        Assert.Equal(expectedButtons,
            string.Join(' ', allButtons.Where(name => titleScreen.Need(name).ActiveInHierarchy)));

        foreach (var (name, mode) in new[] { ("guest", "1"), ("enter_game_2", "2") })
        {
            if (!titleScreen.Need(name).ActiveInHierarchy)
                continue;
            Click(titleScreen, name);
            Assert.Equal(mode, PreferenceStore.Current.GetString("login_mode"));
        }
    }

    [Theory]
    [InlineData(7, 0, "")]
    [InlineData(8, 0, "http://test/")]
    [InlineData(8, 6, "")]
    public void Eight_quick_taps_switch_to_the_test_server(int taps, float pause, string expectedServer)
    {
        var titleScreen = OpenTitle(
            """{"regions":[{"name":"test","test_region":true,"server_url":"http://test/","login_platform":"mobile"}]}""");
        for (var i = 0; i < taps; i++)
        {
            Click(titleScreen, "gotoTest");
            if (i == taps / 2)
                Host.Run(pause, 0.02f);
        }
        Host.Run(0.5f, 0.02f);
        Assert.Equal(expectedServer, ResourceManager.serverUrl);
    }

    private static void Click(SceneObject titleScreen, string button)
    {
        var target = titleScreen.Need(button);
        EventListener.GetOrAdd(target).Click!(target);
    }

    private SceneObject OpenTitle(string configuration)
    {
        ResourceManager.serverConfig = JsonTree.Parse(configuration)!;
        Game.GotoState("UserPlatformLogin");
        Host.Run(0.2f, 0.02f);
        return UIMgr.instance.GetUI("PlatformLoginUI")!;
    }
}
