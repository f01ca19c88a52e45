using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Data;

public class LanguageScreenTests : GameTest
{
    private readonly string? _deviceLocale = SetLocale("de_DE");
    private string? _chosenLanguage;

    public LanguageScreenTests()
    {
        ResourceManager.serverConfig = JsonTree.Parse("""{"support_langs":["English","Chinese-S"]}""")!;
        LocalizationMgr.instance.Start();
        GlobalManager.main_actor = new SceneObject("actor");
        GlobalManager.main_actor.AddComponent<PropController>().SetString("group.lang", "ja");
    }

    public override void Dispose()
    {
        SetLocale(_deviceLocale);
        ResourceManager.serverConfig = new JsonTree();
        base.Dispose();
    }

    [Fact]
    public void Game_and_chat_language_are_chosen_on_one_screen()
    {
        var screen = OpenScreen(UISelectLanguage.ShowGameLanguage);

        Assert.Equal("English", GetSelectedLanguage(screen));
        Assert.True(screen.Need("Container2").ActiveSelf);
        Assert.Equal(282, screen.Need("Container").Need<LayoutBox>().Bottom);

        Click(screen, "Chinese-S");
        Assert.Equal("Chinese-S", GetSelectedLanguage(screen));
        Click(screen, "btn");
        Assert.Equal("Chinese-S", _chosenLanguage);
    }

    [Fact]
    public void Alliance_language_is_chosen_from_a_table()
    {
        var screen = OpenScreen(UISelectLanguage.ShowSelectUnionLanguage);

        Assert.Equal("日本語", GetSelectedLanguage(screen));
        Assert.True(Monkey.Monkey.IsReachable(screen.Need("日本語")));
        Assert.False(screen.Need("Container2").ActiveSelf);
        Assert.Equal(118, screen.Need("Container").Need<LayoutBox>().Bottom);
        Click(screen, "btn");
        Assert.Equal("日本語", _chosenLanguage);
    }

    /// <summary>
    /// Sets the device's locale and returns the previous one. A field initializer calls this method, because the locale
    /// has to be set before the base constructor starts the client.
    /// </summary>
    private static string? SetLocale(string? locale)
    {
        var previousLocale = Environment.GetEnvironmentVariable("LC_ALL");
        Environment.SetEnvironmentVariable("LC_ALL", locale);
        return previousLocale;
    }

    private SceneObject OpenScreen(Action<UIEventCallback> show)
    {
        show(reply => _chosenLanguage = reply.GetString("lang"));
        Host.RunFrame(1 / 60f);
        return UIMgr.instance.GetUI("SelectLanguageUI")!;
    }

    private static string GetSelectedLanguage(SceneObject screen) =>
        Assert.Single(screen.Need("list").Need<XList>(),
            element => element.Object.Need("check").ActiveSelf).Object.Name;

    private static void Click(SceneObject screen, string name) => PointerEvents.Current.ClickOn(screen.Need(name));
}
