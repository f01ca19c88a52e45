/*
 * Checks XScrollList, which shows long lists with a few elements that it reuses while scrolling.
 * CreateList builds a view 400 units high with rows of 50 and a padding of 10, so row i starts at
 * 60 * i, and most expected numbers follow from that. The callback logs each filled row in
 * _filledItems, and CheckShownItems compares the active elements with the rows that should be
 * visible.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ScrollListTests : WidgetTreeTest
{
    private readonly List<string> _filledItems = [];
    /// <summary>
    /// Read by CreateList, so a test that needs other rows must set it before that call.
    /// </summary>
    private string _rowAttributes = """width="100" """;
    private XScrollList _list = null!;
    private ScrollView _view = null!;

    [Fact]
    public void Only_visible_items_have_elements_at_any_scroll_position()
    {
        CreateList(10_000);
        // At most eight rows touch the view at once. At offset 30,030 it ends at 30,430, so row
        // 500, which ends at 30,050, and row 507, which starts at 30,420, are both partly visible.
        Assert.Equal(8, _list.viewObjectCount);
        Assert.Equal((10_000 * 60 - 10, 8), (_list.parentWidget!.Height, _list.Object.ChildCount));
        CheckShownItems(0, 6);

        foreach (var (offset, first, last) in new[]
        {
            (60 * 500 + 30, 500, 507), (60 * 503, 503, 509), (0, 0, 6), (60 * 10_000 - 410, 9993, 9999),
        })
        {
            // ScrollBy takes a distance, so the current offset is subtracted to reach an absolute
            // one.
            _view.ScrollBy(new Vector2(0, offset - ScrollOffset), instant: true);
            CheckShownItems(first, last);
        }
        Assert.Equal(8, _list.Object.ChildCount);
    }

    [Fact]
    public void A_list_in_fast_motion_shows_no_gaps()
    {
        CreateList(1000);
        var pointerPosition = PixelOf(_view.Transform.Position);
        PointerEvents.Current.Move(pointerPosition);
        PointerEvents.Current.Press();
        // Drags by 40 pixels in each of eight frames. After the release the view must coast more
        // than 200 units further, or the check wouldn't cover fast motion.
        for (var i = 0; i < 8; i++)
        {
            PointerEvents.Current.Move(pointerPosition += new Vector2(0, 40));
            RunFrameAndCheck();
        }
        PointerEvents.Current.Release();
        var offsetAtRelease = ScrollOffset;
        for (var i = 0; i < 200; i++)
            RunFrameAndCheck();
        Assert.True(ScrollOffset > offsetAtRelease + 200);

        // At offset 100 the first row is 115 / 60 = 1, which ends at 110, and the last is 495 / 60
        // = 8, which starts at 480. Each row between them must have an element.
        void RunFrameAndCheck()
        {
            RunFrames();
            // Allows for 5 units, because the list may ignore smaller movements until the view stops.
            var (first, last) = ((int)((ScrollOffset + 5 + 10) / 60), (int)((ScrollOffset + 400 - 5) / 60));
            Assert.DoesNotContain(Enumerable.Range(first, last - first + 1),
                i => _list.allVirtualElements[i].element is null);
        }
    }

    [Fact]
    public void Small_movements_are_applied_when_the_view_stops()
    {
        CreateList(100);
        _filledItems.Clear();
        // At offset 22 the view ends at 422, so row 7, starting at 420, is filled. At 78 it ends
        // just before row 8. At 82 row 8 shows by 2 units, but so small a movement is applied only
        // when the view has stopped, in the frames that follow.
        _view.ScrollBy(new Vector2(0, 22), instant: true);
        Assert.Equal(["7"], _filledItems);
        _view.ScrollBy(new Vector2(0, 56), instant: true);
        _view.ScrollBy(new Vector2(0, 4), instant: true);
        Assert.Equal(["7"], _filledItems);
        RunFrames(2);
        CheckShownItems(1, 8);
    }

    [Fact]
    public void Resizing_refills_all_items_and_can_scroll_to_the_end()
    {
        CreateList(100, "autoScrollMode='LAST'");
        // The list opens at its end: 5990 - 400 = 5590 is the offset, and row 93 reaches from 5580
        // to 5630.
        CheckShownItems(93, 99);
        _list.Resize(3);
        RunFrames(2);
        CheckShownItems(0, 2);
        _list.Clear();
        // Clearing keeps the eight elements as inactive children.
        Assert.Equal((0, 8), (_list.childrenCount, _list.Object.Children.Count(child => !child.ActiveSelf)));
    }

    [Fact]
    public void A_larger_window_shows_more_and_wider_rows()
    {
        _rowAttributes = """left="0" right="0" """;
        CreateList(100);
        (_view.Panel.Width, _view.Panel.Height) = (500, 640);
        // The view is now 500 by 640, so row 10, starting at 600, is visible. The rows are
        // anchored to both sides and must follow to a width of 500, with their left edge at -250.
        RunFrames(3);
        CheckShownItems(0, 10);
        Assert.All(_list,
            row => Assert.Equal((500, -250f), (row.Width, row.Transform.LocalPosition.X + row.LocalRect.X)));
    }

    [Fact]
    public void Items_out_of_view_may_hold_placeholders()
    {
        CreateList(20, "isGenneratePlaceholder='true'");
        // Rows 0 to 6 are visible, so the other 13 get placeholders. Scrolled to the end, rows 13
        // to 19 are real and the first 13 are placeholders.
        Assert.Equal(13, _filledItems.Count(item => item.EndsWith('-')));
        _view.ScrollTo(0, 1, instant: true);
        var items = _list.allVirtualElements;
        Assert.Equal([.. Enumerable.Repeat(true, 13), .. Enumerable.Repeat(false, 7)],
            items.Select(item => item.isPlaceholder));
        Assert.Equal(Enumerable.Range(0, 20).Select(i => $"{i}"), items.Select(item => item.element!.Name));
        _list.Clear();
        Assert.Equal(8, _list.Object.ChildCount);
    }

    [Fact]
    public void Adding_and_removing_single_elements_keeps_the_list_consistent()
    {
        CreateList(100);
        _list.RemoveElement(7);
        _view.ScrollTo(0, 0.5f, instant: true);
        _list.AddElement(12);
        _view.ScrollTo(0, 0, instant: true);
        _list.Resize(100);
        RunFrames();
        // Single changes in and out of view must neither lose an element nor leave an extra one
        // behind.
        Assert.Equal(_list.viewObjectCount, _list.Object.ChildCount);
        CheckShownItems(0, 6);
    }

    [Fact]
    public void An_exception_in_one_row_doesnt_affect_the_others()
    {
        CreateList(3);
        _list.SetUpdateItemCallback((index, _, _) =>
        {
            if (index == 1)
                throw new InvalidOperationException("broken on purpose");
            _filledItems.Add($"{index}");
        });
        _filledItems.Clear();
        // Resizing to the same count fills all rows again, now with the callback that throws for
        // row 1.
        _list.Resize(3);
        Assert.Equal(["0", "2"], _filledItems);
    }

    /// <summary>
    /// Positions are relative to the first item, with y pointing up. A column is 100 wide plus
    /// x_padding, and a row takes 60. In a horizontal list m_columns counts rows: seven items in
    /// two rows give four above and three below.
    /// </summary>
    [Theory]
    [InlineData("m_columns='3' x_padding='10'", "0,0 110,0 220,0 0,-60 110,-60 220,-60 0,-120")]
    [InlineData("m_dir='Horizontal'", "0,0 100,0 200,0 300,0 400,0 500,0 600,0")]
    [InlineData("m_dir='Horizontal' m_columns='2'", "0,0 100,0 200,0 300,0 0,-60 100,-60 200,-60")]
    public void Items_stand_in_rows_and_columns(string attributes, string positions)
    {
        CreateList(7, attributes);
        var first = _list.allVirtualElements[0].localPosition;
        Assert.Equal(positions, string.Join(' ',
            _list.allVirtualElements.Select(item =>
                $"{item.localPosition.X - first.X},{item.localPosition.Y - first.Y}")));
    }

    /// <summary>
    /// How far the view is scrolled down, 0 at the top, where the panel's upper edge is at 200.
    /// This holds only for the height of 400 that CreateList gives the view.
    /// </summary>
    private float ScrollOffset => 200 - _view.Panel.LocalRect.Top;

    private void CreateList(int count, string attributes = "")
    {
        // A single column is the default for vertical lists. It is left out if the test sets
        // m_columns itself, because XML allows an attribute only once.
        var columns = attributes.Contains("m_columns") || attributes.Contains("Horizontal") ? "" : "m_columns='1'";
        var listAttributes = _rowAttributes.Contains("right") ? "right='0'" : "";
        var root = Make($"""
            <widget width="600">
              <sprite name="row" active="false" {_rowAttributes} height="50"/>
              <scroll name="view" width="600" height="400">
                <widget name="list" left="0" top="0" {listAttributes}>
                  <XScrollList element="row" y_padding="10" {columns} {attributes}/>
                </widget>
              </scroll>
            </widget>
            """);
        (_list, _view) = (root.NeedInChildren<XScrollList>(), root.NeedInChildren<ScrollView>());
        // Must be set before Resize, which fills the first rows through it.
        _list.SetUpdateItemCallback((index, ui, isPlaceholder) =>
            _filledItems.Add($"{index}{(isPlaceholder ? "-" : "")}"));
        _list.Resize(count);
    }

    /// <summary>
    /// Checks that exactly the items from the first to the last index are shown, each at its own position.
    /// </summary>
    private void CheckShownItems(int first, int last)
    {
        // Reused elements stand in any order among the children, so they are sorted by the index
        // in their name, as a number, so that 10 comes after 9.
        var shown =
            _list.Object.Children.Where(child => child.ActiveSelf).OrderBy(child => int.Parse(child.Name)).ToList();
        Assert.Equal(Enumerable.Range(first, last - first + 1).Select(i => $"{i}"), shown.Select(child => child.Name));
        Assert.All(shown,
            child => Assert.Equal(_list.allVirtualElements[int.Parse(child.Name)].localPosition,
                child.Transform.LocalPosition));
    }
}
