using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Data;

public class LanguageScreenTests : GameTest
{
    private readonly string? _deviceLocale = SetLocale("de_DE");
    private string? _chosen;

    public LanguageScreenTests()
    {
        ResourceManager.serverConfig = JsonTree.Parse("""{"support_langs":["English","Chinese-S"]}""")!;
        LocalizationMgr.instance.Start();
        GlobalManager.main_actor = new SceneObject("actor");
        GlobalManager.main_actor.AddComponent<PropController>().SetString("group.lang", "fr");
    }

    public override void Dispose()
    {
        SetLocale(_deviceLocale);
        ResourceManager.serverConfig = new JsonTree();
        base.Dispose();
    }

    [Fact]
    public void Game_language_is_chosen_beside_that_of_the_chat()
    {
        var screen = Open(UISelectLanguage.ShowGameLanguage);

        Assert.Equal("English", Marked(screen));
        Assert.True(screen.Need("Container2").ActiveSelf);
        Assert.Equal(282, screen.Need("Container").Need<LayoutBox>().Bottom);

        Click(screen, "Chinese-S");
        Assert.Equal("Chinese-S", Marked(screen));
        Click(screen, "btn");
        Assert.Equal("Chinese-S", _chosen);
    }

    [Fact]
    public void Alliance_has_a_language_out_of_a_table()
    {
        var screen = Open(UISelectLanguage.ShowSelectUnionLanguage);

        Assert.Equal("Français", Marked(screen));
        Assert.False(screen.Need("Container2").ActiveSelf);
        Assert.Equal(118, screen.Need("Container").Need<LayoutBox>().Bottom);
        Click(screen, "btn");
        Assert.Equal("Français", _chosen);
    }

    /// <summary>Called before the client starts and reads it.</summary>
    private static string? SetLocale(string? locale)
    {
        var former = Environment.GetEnvironmentVariable("LC_ALL");
        Environment.SetEnvironmentVariable("LC_ALL", locale);
        return former;
    }

    private SceneObject Open(Action<UIEventCallback> show)
    {
        show(answer => _chosen = answer.GetString("lang"));
        Host.RunFrame(1 / 60f);
        return UIMgr.instance.GetUI("SelectLanguageUI")!;
    }

    private static string Marked(SceneObject screen) =>
        Assert.Single(screen.Need("list").Need<XList>(),
            element => element.Object.Need("check").ActiveSelf).Object.Name;

    private static void Click(SceneObject screen, string name) => PointerEvents.Current.ClickOn(screen.Need(name));
}
