using Movra.Engine.Device;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class TabTests : WidgetTreeTest
{
    private const string Tabs = """
        <row name="tabs" width="600" height="60"><{0}/>
          <sprite name="none"/>
          <tab name="hidden" active="false"/>
          <tab name="a" page="pageA"/><tab name="b" page="pageB"/><tab name="c" page="pageC"/>
        </row>
        <widget name="pageA"/><widget name="pageB" active="false"/><widget name="pageC" active="false"/>
        """;

    [Fact]
    public void Tapped_tab_is_highlighted_with_its_page_and_the_former_one_remembered()
    {
        var (go, tabs) = MakeTabs();
        var chosen = new List<string>();
        tabs.SetListener(() => chosen.Add($"{tabs.lastTabName} > {tabs.currentTab!.Name}"));

        Assert.Equal("a", tabs.GetFirstTabName());
        Assert.True(tabs.SetTab("a", false));
        Click(go, "b");
        Click(go, "c");

        Assert.Equal(["a > b", "b > c"], chosen);
        Assert.Equal("c", CheckAndGetSelectedTab(go));
        Assert.Single(Logged, line => line.Text.Contains("tabs/none"));
    }

    [Fact]
    public void An_unknown_tab_name_deselects_all_tabs()
    {
        var (go, tabs) = MakeTabs();
        tabs.SetTab("a", false);
        var calls = 0;
        tabs.SetListener(() => calls++);

        Assert.False(tabs.SetTab("hidden", true));

        Assert.Equal(("", 1), (CheckAndGetSelectedTab(go), calls));
        Assert.Contains(Logged, line => line.Text == "can not find the tab, tab name:hidden");
        Assert.False(tabs.SetTabState("x", true));
    }

    [Fact]
    public void A_disabled_tab_ignores_taps_until_it_is_enabled()
    {
        var (go, tabs) = MakeTabs();
        tabs.SetTab("a", false);
        Assert.True(tabs.SetTabEnable("b", false));
        Click(go, "b");
        Assert.Equal("a", CheckAndGetSelectedTab(go));

        tabs.SetTab("b", false);
        tabs.SetTab("a", false);
        tabs.SetTabEnable("b", true);
        Click(go, "b");
        Assert.Equal("b", CheckAndGetSelectedTab(go));
    }

    [Fact]
    public void Tabs_added_later_work_too()
    {
        var (go, tabs) = MakeTabs();
        var late = go.Need("c").Clone(tabs.Object);
        late.Name = "d";
        EngineObject.Destroy(go.FindDeep("a"));
        Frame();
        tabs.SetTab("b", false);
        Click(late);
        Assert.Equal("d", tabs.currentTab!.Name);
    }

    [Fact]
    public void A_group_of_buttons_reports_which_one_was_chosen()
    {
        var go = Make($"<widget>{Tabs.Replace("{0}", "UIToggleActionEx")}</widget>");
        var group = go.NeedInChildren<UIToggleActionEx>();
        var calls = new List<string>();
        group.SetListener(calls.Add, (button, on) => calls.Add($"{button.Name} {on}"));

        Click(go, "b");
        Assert.False(group.SetTab("x"));
        group.SetListener(calls.Add, null);
        Assert.True(group.SetTab("c"));

        Assert.Equal(["a False", "b True", "c False", "b", "a False", "b False", "c False", "c"], calls);
    }

    [Fact]
    public void Drop_list_reports_its_default_row_before_that_is_filled()
    {
        var go = Make("""
            <button><XDropList dropSp="drop" defaultIndex="1"/>
              <sprite name="row" active="false" width="200" height="40"/>
              <widget name="drop"><column name="list"><XList element="row"/></column></widget>
            </button>
            """);
        var drop = go.Need<XDropList>();
        var calls = new List<string>();
        drop.SetInfo(["x", "y", "z"], row => calls.Add("fill " + row.GetString("data")),
            row => calls.Add("choose " + row.GetString("data")));
        Assert.Equal(["fill x", "choose y", "fill y", "fill z"], calls);

        Click(drop.dropList![2].Object);

        Assert.Equal(("choose z", "z", false),
            (calls[^1], drop.selectItem!.GetString("data"), drop.dropSp!.ActiveSelf));
    }

    [Theory]
    [InlineData("https://example.org/news", "https://example.org/news")]
    [InlineData("file:///etc/passwd", "")]
    public void Only_web_links_open(string address, string opened)
    {
        var label = Make($"""<label fontSize="40" text="[url='{address}']Read on[/url]"><XLableEx/></label>""");
        Click(label);
        Assert.Equal(opened, DeviceInfo.Current.LastUrl);
    }

    private (SceneObject Root, UIToggleEx Tabs) MakeTabs()
    {
        var go = Make($"<widget>{Tabs.Replace("{0}", "UIToggleEx")}</widget>");
        return (go, go.NeedInChildren<UIToggleEx>());
    }

    /// <summary>Returns the name of the selected tab, after checking that only this tab's page is shown.</summary>
    private static string CheckAndGetSelectedTab(SceneObject go)
    {
        var tabs = go.Need("tabs").Children.Where(tab => tab.GetComponent<Button>()?.State == ButtonState.Pressed)
            .Select(tab => tab.Name)
            .ToList();
        Assert.Equal(tabs,
            go.Need("tabs").Children.Where(tab => tab.Find("Select") is { ActiveSelf: true }).Select(tab => tab.Name));
        Assert.Equal(tabs,
            go.Children.Where(page => page.Name.StartsWith("page") && page.ActiveSelf)
                .Select(page => page.Name[4..].ToLowerInvariant()));
        return string.Join(' ', tabs);
    }
}
