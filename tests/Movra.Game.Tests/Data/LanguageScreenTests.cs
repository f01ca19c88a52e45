using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Data;

public class LanguageScreenTests : HostTest
{
    private readonly string? _deviceLocale = Environment.GetEnvironmentVariable("LC_ALL");
    private readonly SceneObject _desktop;
    private string? _chosen;

    public LanguageScreenTests()
    {
        Environment.SetEnvironmentVariable("LC_ALL", "de_DE");
        ComponentTypes.AddAssembly(typeof(UIMgr).Assembly);
        _desktop = new SceneObject("Desktop");
        _desktop.AddComponent<Panel>();
        var root = new SceneObject("Root");
        root.AddComponent<ConfigManager>();
        root.AddComponent<UIMgr>();
        ResourceManager.serverConfig = JsonTree.Parse("""{"support_langs":["English","Chinese-S"]}""")!;
        LocalizationMgr.instance.Start();
        GlobalManager.main_actor = new SceneObject("actor");
        GlobalManager.main_actor.AddComponent<PropController>().SetString("group.lang", "fr");
    }

    public override void Dispose()
    {
        Environment.SetEnvironmentVariable("LC_ALL", _deviceLocale);
        GlobalManager.main_actor = null;
        ResourceManager.serverConfig = new JsonTree();
        base.Dispose();
    }

    [Fact]
    public void Game_language_is_chosen_beside_that_of_the_chat()
    {
        var screen = Open(UISelectLanguage.Show_Type.Game);

        Assert.Equal("English", Marked(screen));
        Assert.True(screen.FindDeep("Container2")!.ActiveSelf);
        Assert.Equal(282, screen.FindDeep("Container")!.GetComponent<Region>()!.Bottom);

        Click(screen, "Chinese-S");
        Assert.Equal("Chinese-S", Marked(screen));
        Click(screen, "btn");
        Assert.Equal("Chinese-S", _chosen);
    }

    [Fact]
    public void Alliance_has_a_language_out_of_a_table()
    {
        var screen = Open(UISelectLanguage.Show_Type.Union);

        Assert.Equal("Français", Marked(screen));
        Assert.False(screen.FindDeep("Container2")!.ActiveSelf);
        Assert.Equal(118, screen.FindDeep("Container")!.GetComponent<Region>()!.Bottom);
        Click(screen, "btn");
        Assert.Equal("Français", _chosen);
    }

    private SceneObject Open(UISelectLanguage.Show_Type type)
    {
        var screen = AssetStore.Current.Load<Template>("UI/SelectLanguageUI")!.Instantiate(_desktop);
        var ui = screen.GetComponent<UISelectLanguage>()!;
        ui.Start();
        ui.OnShow(XEvent.Create("show", "type", (int)type, "cb", new UIEventCallback(answer => _chosen = answer.GetString("lang"))));
        return screen;
    }

    private static string Marked(SceneObject screen) =>
        Assert.Single(screen.FindDeep("list")!.GetComponent<XList>()!, element => element.Object.FindDeep("check")!.ActiveSelf).Object.Name;

    private static void Click(SceneObject screen, string name) => ((IClickReceiver)screen.FindDeep(name)!.GetComponent<Button>()!).OnClick();
}
