/*
 * Drives tab groups, button groups, a drop list and link labels by simulated taps and checks what
 * they select, show and report. MakeTabs builds a row of tabs with sibling pages from TabsXml, and
 * a test then selects through SetTab or Click. CheckAndGetSelectedTab compares button state,
 * selection mark and visible page before it returns a name, so a tab test that uses it also proves
 * that the three agree.
 */
using Movra.Engine.Device;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class TabTests : WidgetTreeTest
{
    /// <summary>
    /// The placeholder takes the name of the component under test. A page is named "page" plus the
    /// tab's letter in upper case, and CheckAndGetSelectedTab relies on that. The entries "none"
    /// and "hidden" are there to be left out of the selection: one has no page, the other is
    /// inactive.
    /// </summary>
    private const string TabsXml = """
        <row name="tabs" width="600" height="60"><{0}/>
          <sprite name="none"/>
          <tab name="hidden" active="false"/>
          <tab name="a" page="pageA"/><tab name="b" page="pageB"/><tab name="c" page="pageC"/>
        </row>
        <widget name="pageA"/><widget name="pageB" active="false"/><widget name="pageC" active="false"/>
        """;

    [Fact]
    public void A_tapped_tab_shows_its_page_and_the_previous_tab_is_remembered()
    {
        var (root, tabs) = MakeTabs();
        var tabChanges = new List<string>();
        tabs.SetListener(() => tabChanges.Add($"{tabs.lastTabName} > {tabs.currentTab!.Name}"));

        Assert.Equal("a", tabs.GetFirstTabName());
        // With false as its second argument SetTab selects without calling the listener, so "a"
        // gives no entry in tabChanges.
        Assert.True(tabs.SetTab("a", false));
        Click(root, "b");
        Click(root, "c");

        Assert.Equal(["a > b", "b > c"], tabChanges);
        Assert.Equal("c", CheckAndGetSelectedTab(root));
        Assert.Single(Logged, line => line.Text.Contains("tabs/none"));
    }

    [Fact]
    public void An_unknown_tab_name_deselects_all_tabs()
    {
        var (root, tabs) = MakeTabs();
        tabs.SetTab("a", false);
        var calls = 0;
        tabs.SetListener(() => calls++);

        // An inactive tab counts as unknown. The call returns false, yet it still clears the
        // selection and, because of the true, calls the listener once.
        Assert.False(tabs.SetTab("hidden", true));

        Assert.Equal(("", 1), (CheckAndGetSelectedTab(root), calls));
        Assert.Contains(Logged, line => line.Text == "can not find the tab, tab name:hidden");
        Assert.False(tabs.SetTabState("x", true));
    }

    [Fact]
    public void A_disabled_tab_ignores_taps_until_it_is_enabled()
    {
        var (root, tabs) = MakeTabs();
        tabs.SetTab("a", false);
        Assert.True(tabs.SetTabEnable("b", false));
        Click(root, "b");
        Assert.Equal("a", CheckAndGetSelectedTab(root));

        // SetTab passes over b and back to a while b is disabled. Whatever state this leaves on b
        // must not keep the later enabling from making it tappable.
        tabs.SetTab("b", false);
        tabs.SetTab("a", false);
        tabs.SetTabEnable("b", true);
        Click(root, "b");
        Assert.Equal("b", CheckAndGetSelectedTab(root));
    }

    [Fact]
    public void Tabs_added_later_work_too()
    {
        var (root, tabs) = MakeTabs();
        var addedTab = root.Need("c").Clone(tabs.Object);
        addedTab.Name = "d";
        EngineObject.Destroy(root.FindDeep("a"));
        // Frames must pass before the group is used again, so that it can take in the clone and
        // the loss of "a".
        RunFrames();
        tabs.SetTab("b", false);
        Click(addedTab);
        Assert.Equal("d", tabs.currentTab!.Name);
    }

    [Fact]
    public void A_group_of_buttons_reports_which_one_was_chosen()
    {
        var root = Make($"<widget>{TabsXml.Replace("{0}", "UIToggleActionEx")}</widget>");
        var group = root.NeedInChildren<UIToggleActionEx>();
        var calls = new List<string>();
        // The first listener gets the name of the chosen button, the second gets every button with
        // its new state. Tapping b gives "a False", "b True", "c False" and then "b".
        group.SetListener(calls.Add, (button, isSelected) => calls.Add($"{button.Name} {isSelected}"));

        Click(root, "b");
        // An unknown name reports all three buttons as False and no chosen name. With the state
        // listener then set to null, choosing c adds only "c".
        Assert.False(group.SetTab("x"));
        group.SetListener(calls.Add, null);
        Assert.True(group.SetTab("c"));

        Assert.Equal(["a False", "b True", "c False", "b", "a False", "b False", "c False", "c"], calls);
    }

    [Fact]
    public void A_drop_list_reports_its_default_row_before_filling_it()
    {
        var root = Make("""
            <button><XDropList dropSp="drop" defaultIndex="1"/>
              <sprite name="row" active="false" width="200" height="40"/>
              <widget name="drop"><column name="list"><XList element="row"/></column></widget>
            </button>
            """);
        var dropList = root.Need<XDropList>();
        var calls = new List<string>();
        dropList.SetInfo(["x", "y", "z"], row => calls.Add("fill " + row.GetString("data")),
            row => calls.Add("choose " + row.GetString("data")));
        // The default index 1 means y, which is reported when its row is reached and before that
        // row is filled, so a fill callback can already rely on the selection.
        Assert.Equal(["fill x", "choose y", "fill y", "fill z"], calls);

        Click(dropList.dropList![2].Object);

        Assert.Equal(("choose z", "z", false),
            (calls[^1], dropList.selectItem!.GetString("data"), dropList.dropSp!.ActiveSelf));
    }

    [Theory]
    [InlineData("https://example.org/news", "https://example.org/news")]
    [InlineData("file:///etc/passwd", "")]
    public void Only_web_links_open(string url, string opened)
    {
        var label = Make($"""<label fontSize="40" text="[url='{url}']Read on[/url]"><XLableEx/></label>""");
        Click(label);
        // A link that is not a web address must leave LastUrl empty.
        Assert.Equal(opened, DeviceInfo.Current.LastUrl);
    }

    private (SceneObject Root, UIToggleEx Tabs) MakeTabs()
    {
        var root = Make($"<widget>{TabsXml.Replace("{0}", "UIToggleEx")}</widget>");
        return (root, root.NeedInChildren<UIToggleEx>());
    }

    /// <summary>Returns the name of the selected tab, after checking that only this tab's page is shown.</summary>
    private static string CheckAndGetSelectedTab(SceneObject root)
    {
        var tabs = root.Need("tabs").Children.Where(tab => tab.GetComponent<Button>()?.State == ButtonState.Pressed)
            .Select(tab => tab.Name)
            .ToList();
        Assert.Equal(tabs,
            root.Need("tabs").Children.Where(tab => tab.Find("Select") is { ActiveSelf: true })
                .Select(tab => tab.Name));
        // "pageA" is cut to "A" and lowered to "a", which makes the visible pages comparable with
        // the tab names.
        Assert.Equal(tabs,
            root.Children.Where(page => page.Name.StartsWith("page") && page.ActiveSelf)
                .Select(page => page.Name[4..].ToLowerInvariant()));
        // No selection gives an empty string, and two selected tabs would give "a b", which
        // matches no single name.
        return string.Join(' ', tabs);
    }
}
