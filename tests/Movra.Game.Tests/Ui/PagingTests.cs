using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class PagingTests : WidgetTreeTest
{
    [Theory]
    [InlineData(-90, 1, "a short drag springs back")]
    [InlineData(-230, 2, "a long drag turns the page")]
    [InlineData(230, 0, "a drag to the right turns back")]
    [InlineData(-700, 3, "a drag over several pages ends on the nearest one")]
    public void Drags_end_on_a_page(int pixels, int page, string reason)
    {
        var pages = MakePages();
        pages.Recenter(1, instant: true);
        var pageTurns = new List<string>();
        pages.SetListener((page, count, index) => pageTurns.Add($"{page!.Name} {index}/{count}"));

        var middle = PixelOf(pages.Transform.Position);
        PointerEvents.Current.Move(middle);
        PointerEvents.Current.Press();
        for (var i = 1; i <= 10; i++)
        {
            PointerEvents.Current.Move(middle + new Vector2(pixels / 10f * i, 0));
            RunFrames();
        }
        RunFrames(10);
        PointerEvents.Current.Release();
        Host.Run(2);

        Assert.True(pageTurns.SequenceEqual([$"{page} {page}/4"]), $"{reason}: {string.Join(", ", pageTurns)}");
        Assert.Equal(0, OffsetFromCenter(pages, page), 0.6f);
        Assert.Equal(page, Dots(pages).IndexOf("Point"));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 2)]
    [InlineData(9, 3)]
    [InlineData(-9, 0)]
    public void Turning_the_wheel_ends_on_a_page(int notches, int page)
    {
        var pages = MakePages();
        pages.Recenter(1, instant: true);
        PointerEvents.Current.Move(PixelOf(pages.Transform.Position));
        for (var i = 0; i < Math.Abs(notches); i++)
        {
            PointerEvents.Current.Scroll(new Vector2(0, -Math.Sign(notches)));
            RunFrames(10);
        }
        Host.Run(4);
        Assert.Equal(page, pages.pageIndex);
        Assert.Equal(0, OffsetFromCenter(pages, page), 0.6f);
    }

    [Fact]
    public void Paging_methods_stop_at_the_first_and_last_page()
    {
        var pages = MakePages();
        var pageTurns = new List<int>();
        pages.Recenter(0, instant: true);
        pages.SetListener((_, _, index) => pageTurns.Add(index));
        pages.CenterPre();
        for (var i = 0; i < 5; i++)
            pages.CenterNext();
        pages.CenterPageIndex(7);
        pages.CenterPageIndex(-1);
        Host.Run(2);
        Assert.Equal([1, 2, 3], pageTurns);
        Assert.Equal(0, OffsetFromCenter(pages, 3), 0.6f);
    }

    [Fact]
    public void Tab_strip_scrolls_by_its_arrows_and_to_a_tab()
    {
        var (root, strip) = MakeStrip(8);
        var chosenTabs = new List<string>();
        strip.Init(chosenTabs.Add, UICenterXListExtend.Alignment.left);
        Assert.Equal("next 0", DescribeStrip());
        Click(root, "nextBtn");
        Host.Run(2);
        Assert.Equal("pre next 106", DescribeStrip());
        strip.SetTab("tab6");
        Assert.Equal("pre 542", DescribeStrip());
        strip.SetTab("tab3", 20);
        Assert.Equal("pre next 298", DescribeStrip());
        Click(root, "tab4");
        Assert.Equal(["tab6", "tab3", "tab4"], chosenTabs);
        Assert.Equal(["tab4"], strip.ToggleItems.Where(tab => tab.Select!.ActiveSelf).Select(tab => tab.Name));

        strip.Init(null, UICenterXListExtend.Alignment.right);
        strip.CenterTo("tab4", instant: true);
        Assert.Equal("pre next 224", DescribeStrip());

        string DescribeStrip() =>
            $"{(root.Need("preBtn").ActiveSelf ? "pre " : "")}{(root.Need("nextBtn").ActiveSelf ? "next " : "")}"
            + ScrollOffset(strip);
    }

    [Fact]
    public void Tabs_that_all_fit_have_no_arrows()
    {
        var (root, strip) = MakeStrip(2);
        strip.Init(null, UICenterXListExtend.Alignment.left);
        strip.SetTab("tab1");
        Assert.Equal((false, false, 0f),
            (root.Need("preBtn").ActiveSelf, root.Need("nextBtn").ActiveSelf, ScrollOffset(strip)));
    }

    private static float ScrollOffset(UICenterXListExtend strip) =>
        MathF.Round(strip.Object.Need<Panel>().ClipOffset.X);

    private static float OffsetFromCenter(UICenterXListOnScrollView pages, int page)
    {
        var view = pages.Object.GetComponentInParent<ScrollView>()!;
        return WidgetTree.GetBounds(pages.Object.NeedInChildren<XList>()[page].Object, view.Object).Center.X
            - view.Panel.LocalRect.Center.X;
    }

    private static List<string> Dots(UICenterXListOnScrollView pages) =>
        pages.scPointList!.Object.Need<XList>()
            .Select(dot => dot.Object.Children.Single(child => child.ActiveSelf).Name).ToList();

    private UICenterXListOnScrollView MakePages()
    {
        var root = Make("""
            <widget><sprite name="page" active="false" width="300" height="200"/><pages width="400" card="page"/></widget>
            """);
        root.Need("list").Need<XList>().Resize(4);
        RunFrames();
        return root.NeedInChildren<UICenterXListOnScrollView>();
    }

    private (SceneObject, UICenterXListExtend) MakeStrip(int tabCount)
    {
        var root = Make("""
            <widget><tab name="tab" active="false" grow="0" width="100"/><strip width="408" tab="tab"/></widget>
            """);
        var list = root.NeedInChildren<XList>();
        list.Resize(tabCount);
        foreach (var widget in list)
            widget.Object.Name = "tab" + widget.Object.Name;
        return (root, root.NeedInChildren<UICenterXListExtend>());
    }
}
