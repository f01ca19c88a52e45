/*
 * Checks three ways of moving through widgets by pointer: items that are dragged onto each other,
 * one touch area that scrolls two views, and buttons that turn pages. The drag tests move, press
 * and release the pointer at pixels computed from widget positions, then compare the events or
 * scroll offsets that result. The page test clicks by button name and collects the pages reported
 * through ChangeCb.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class DragWidgetTests : WidgetTreeTest
{
    [Theory]
    [InlineData("same", "TeamDrag item same")]
    [InlineData("other", "")]
    [InlineData("nothing", "")]
    public void Dropped_items_return_and_report_what_they_were_dropped_on(string target, string expected)
    {
        // The three possible targets differ in one respect each: one is in the item's group, one
        // is in another group, and one has neither a touch area nor a group.
        var root = Make("""
            <widget width="600" height="300">
              <sprite name="item" left="0" width="80" height="80"><TouchArea/><XDragItem group="TeamDrag"/></sprite>
              <sprite name="same" left="150" width="80" height="80"><TouchArea/><XDragItem group="TeamDrag"/></sprite>
              <sprite name="other" left="300" width="80" height="80"><TouchArea/><XDragItem group="Puzzle"/></sprite>
              <sprite name="nothing" left="450" width="80" height="80"/>
            </widget>
            """);
        GlobalManager.main_actor = new SceneObject("actor");
        var events = GlobalManager.main_actor.AddComponent<EventController>();
        var drops = "";
        // Listening to both groups also reveals an event that is sent under the target's group by
        // mistake.
        foreach (var name in new[] { "TeamDrag", "Puzzle" })
            events.SetEventListener(name, events,
                e => drops += $"{name} {e.ps.GetSceneObject("srcObj")!.Name} {e.ps.GetSceneObject("tarObj")!.Name}");
        var item = root.Need("item");
        var startPosition = item.Transform.LocalPosition;

        PointerEvents.Current.Move(PixelOf(item.Transform.Position));
        PointerEvents.Current.Press();
        PointerEvents.Current.Move(PixelOf(root.Need(target).Transform.Position));
        Assert.NotEqual(startPosition, item.Transform.LocalPosition);
        PointerEvents.Current.Release();

        // The item returns to its place whether or not the drop was accepted.
        Assert.Equal((expected, startPosition), (drops, item.Transform.LocalPosition));
    }

    [Theory]
    [InlineData(-60, 20, "60 0")]
    [InlineData(-50, 50, "50 0")]
    [InlineData(-20, 60, "0 -60")]
    public void One_area_scrolls_two_views(int x, int y, string expectedOffsets)
    {
        var root = Make("""
            <widget width="500" height="500"><TouchArea/><XDragScrollViewList m_XScrollView="across" m_YScrollView="down"/>
              <scroll name="across" horizontal="true" vertical="false"><widget left="0" width="900" height="50"/></scroll>
              <scroll name="down"><widget top="0" width="50" height="900"/></scroll>
            </widget>
            """);
        // With their own touch areas on, the views would catch the drag themselves, and it would
        // not reach the shared area of the parent.
        root.Need("across").Need<TouchArea>().Enabled = root.Need("down").Need<TouchArea>().Enabled = false;
        var startPixel = PixelOf(root.Transform.Position);
        PointerEvents.Current.Move(startPixel);
        PointerEvents.Current.Press();
        PointerEvents.Current.Move(startPixel + new Vector2(x, y));
        // The larger part of the movement picks the view, and a tie such as -50, 50 goes to the
        // horizontal one. The offset runs against the pointer: 60 to the left gives +60.
        Assert.Equal(expectedOffsets,
            $"{root.Need("across").Need<Panel>().ClipOffset.X:0} {root.Need("down").Need<Panel>().ClipOffset.Y:0}");
        PointerEvents.Current.Release();
    }

    [Fact]
    public void Page_buttons_stop_at_the_ends()
    {
        var root = Make("<pager/>");
        var pager = root.Need<XPageBtn>();
        var openedPages = new List<int>();
        // The callback must be set before Max, since setting Max already reports page 1.
        pager.ChangeCb = openedPages.Add;
        pager.Max = 3;
        Assert.Equal("1/3 grey normal", DescribePager());
        Click(root, "left");
        for (var i = 0; i < 4; i++)
            Click(root, "right");
        Assert.Equal("3/3 normal grey", DescribePager());
        pager.CanClick = false;
        Click(root, "left");
        pager.Max = 0;
        Assert.Equal("0/0 grey grey", DescribePager());
        // Clicks past either end and clicks while CanClick is false report nothing, so four clicks
        // to the right add only pages 2 and 3. A Max of 0 leads to page 0.
        Assert.Equal([1, 2, 3, 0], openedPages);

        string DescribePager() =>
            $"{root.Need("value").Need<Label>().Text} {DescribeButton("left")} {DescribeButton("right")}";

        string DescribeButton(string button) => root.Need(button).Need<Sprite>().Grey ? "grey" : "normal";
    }
}
