using Movra.Engine.Preferences;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Login;

/// <summary>The buttons of the title screen, which depend on the region's configuration.</summary>
public class TitleTests : GameTest
{
    [Theory]
    [InlineData("""{}""", "enter_game")]
    [InlineData("""{"show_switch_account_ui":true}""", "switch_account enter_game")]
    [InlineData("""{"show_guest_login":true}""", "guest enter_game_2")]
    public void Only_the_configured_login_buttons_are_shown(string configuration, string buttons)
    {
        var titleScreen = OpenTitle(configuration);
        string[] all = ["switch_account", "enter_game", "guest", "enter_game_2"];
        Assert.Equal(buttons, string.Join(' ', all.Where(name => titleScreen.Need(name).ActiveInHierarchy)));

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
    public void Eight_quick_taps_switch_to_the_test_server(int taps, float pause, string server)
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
        Assert.Equal(server, ResourceManager.serverUrl);
    }

    private static void Click(SceneObject titleScreen, string button)
    {
        var clicked = titleScreen.Need(button);
        EventListener.GetOrAdd(clicked).Click!(clicked);
    }

    private SceneObject OpenTitle(string configuration)
    {
        ResourceManager.serverConfig = JsonTree.Parse(configuration)!;
        Game.GotoState("UserPlatformLogin");
        Host.Run(0.2f, 0.02f);
        return UIMgr.instance.GetUI("PlatformLoginUI")!;
    }
}
