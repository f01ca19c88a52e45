/*
 * Checks the depths that decide which screen or widget is drawn in front. The first two tests open
 * screens through UIMgr and compare panel depths or the order of PanelList. The others call the
 * depth helpers directly on the widgets of one opened screen.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ScreenDepthTests : ScreenTest
{
    /// <summary>
    /// A shown screen goes 20 above the highest panel of the ordinary screens. A gets 20 and its
    /// lists 21 and 22, so B gets 22 + 20 = 42, and A, when opened again, 42 + 20 = 62. The toast's
    /// 500 is left out of this, and the loading screen gets a far higher depth.
    /// </summary>
    [Fact]
    public void A_shown_screen_is_in_front_of_all_but_overlays()
    {
        DefineScreen("A", content: """<panel name="list"/><panel name="list2"/>""");
        DefineScreen("B");
        DefineScreen("Toast", "type='TOP' m_autoBringFront='false'", """<panel name="inner"/>""");
        DefineScreen("CloudLoadingUI", "type='LoadingUI'");
        var toast = Open("Toast");
        PanelOf(toast).Depth = 500;
        toast.Object.Need("inner").Need<Panel>().Depth = 501;
        var a = Open("A");
        var b = Open("B");
        Assert.Equal((20, 42), (a.depth, b.depth));
        Assert.Equal([21, 22], new[] { "list", "list2" }.Select(name => a.xWidget<Panel>(name).Depth));

        Open("A");
        Assert.Equal((62, 42), (a.depth, b.depth));
        Assert.Equal(100020, Open("CloudLoadingUI").depth);
        Screens.CloseUI("A");
        Assert.Equal(a.initDepth, a.depth);
    }

    /// <summary>
    /// The panels are listed from back to front. Question is opened last and passes Reward,
    /// although that has the type TOP, but not the message. It was opened and closed before, so
    /// this covers a screen that is shown again.
    /// </summary>
    [Fact]
    public void Messages_stay_in_front_of_screens_that_open_later()
    {
        DefineScreen("AutoHiddenMessageUI", "type='TOP'");
        DefineScreen("A");
        DefineScreen("Reward", "type='TOP'");
        DefineScreen("Question");
        Open("Question");
        Screens.CloseUI("Question");
        var a = Open("A");
        var reward = Open("Reward");
        var message = Open("AutoHiddenMessageUI");
        var question = Open("Question");

        Assert.Equal(
            [a, reward, question, message],
            PanelList.Current.Panels.Select(panel => panel.Object.GetComponent<TestScreen>()).OfType<TestScreen>());
    }

    /// <summary>
    /// Within the screen's panel, a, b and d get 2, 3 and 4 in tree order. The nested panel p
    /// starts again, so c gets 1 and takes no number away from d.
    /// </summary>
    [Fact]
    public void Widget_depths_start_again_in_each_panel()
    {
        DefineScreen("A", content: """
            <widget name="a"><widget name="b"/></widget><panel name="p"><widget name="c"/></panel><widget name="d"/>
            """);
        var a = Open("A");
        UIMgr.AdjustDepthRecursive(a.Object, true, 1);

        Assert.Equal([2, 3, 1, 4], new[] { "a", "b", "c", "d" }.Select(name => a.xWidget<Widget>(name).Depth));
        UIMgr.SetDepth(a.xSubObject("a"), 7);
        Assert.Equal((1, 7), (UIMgr.GetMinDepth(a.Object), UIMgr.GetMaxDepth(a.Object)));
        // An object without widgets gives these limits as the minimum and maximum, whereas
        // GetDepth throws.
        Assert.Equal((int.MaxValue, 0), (UIMgr.GetMinDepth(Game.Object), UIMgr.GetMaxDepth(Game.Object)));
        Assert.Throws<ArgumentException>(() => UIMgr.GetDepth(Game.Object));
    }

    [Fact]
    public void Widgets_with_the_same_texture_share_a_depth()
    {
        foreach (var texture in new[] { "MapTile1", "New", "Newer" })
            Files.Add($"map/{texture}.png", new Movra.Engine.Assets.Bitmap(4, 4).ToPng());
        // Both uses of New share 31, and Newer gets 32. The picture without a texture gets 32, the
        // highest depth given so far. The last picture keeps its 3 although its texture is New as
        // well.
        DefineScreen("A", content: """
            <picture name="a" texture="map/MapTile1"/><picture name="b" texture="map/New"/><picture name="c" texture="map/Newer"/>
            <picture name="d" texture="map/New"/><picture name="e"/><picture name="f" texture="map/New" keepDepth="true" depth="3"/>
            """);
        var a = Open("A");
        Screens.AutoDepth(a.Object, 1);

        Assert.Equal([5, 31, 32, 31, 32, 3], "abcdef".Select(name => a.xWidget<Widget>(name.ToString()).Depth));
    }

    private static Panel PanelOf(XUI screen) => screen.Object.Need<Panel>();
}
