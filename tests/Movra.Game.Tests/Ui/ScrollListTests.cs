using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ScrollListTests : WidgetTreeTest
{
    private readonly List<string> _filled = [];
    private string _rowAttributes = """width="100" """;
    private XScrollList _list = null!;
    private ScrollView _view = null!;

    [Fact]
    public void Only_visible_items_have_elements_at_any_scroll_position()
    {
        Make(10_000);
        Assert.Equal(8, _list.viewObjectCount);
        Assert.Equal((10_000 * 60 - 10, 8), (_list.parentWidget!.Height, _list.Object.ChildCount));
        CheckView(0, 6);

        foreach (var (at, first, last) in new[]
        {
            (60 * 500 + 30, 500, 507), (60 * 503, 503, 509), (0, 0, 6), (60 * 10_000 - 410, 9993, 9999),
        })
        {
            _view.ScrollBy(new Vector2(0, at - Scrolled), instant: true);
            CheckView(first, last);
        }
        Assert.Equal(8, _list.Object.ChildCount);
    }

    [Fact]
    public void A_list_in_fast_motion_shows_no_gaps()
    {
        Make(1000);
        var at = PixelOf(_view.Transform.Position);
        PointerEvents.Current.Move(at);
        PointerEvents.Current.Press();
        for (var i = 0; i < 8; i++)
        {
            PointerEvents.Current.Move(at += new Vector2(0, 40));
            Step();
        }
        PointerEvents.Current.Release();
        var offsetAtRelease = Scrolled;
        for (var i = 0; i < 200; i++)
            Step();
        Assert.True(Scrolled > offsetAtRelease + 200);

        void Step()
        {
            Frame();
            // The list may ignore movements of up to 5 units until the view stops.
            var (first, last) = ((int)((Scrolled + 5 + 10) / 60), (int)((Scrolled + 400 - 5) / 60));
            Assert.DoesNotContain(Enumerable.Range(first, last - first + 1),
                i => _list.allVirtualElements[i].element is null);
        }
    }

    [Fact]
    public void Small_movements_are_applied_when_the_view_stops()
    {
        Make(100);
        _filled.Clear();
        _view.ScrollBy(new Vector2(0, 22), instant: true);
        Assert.Equal(["7"], _filled);
        _view.ScrollBy(new Vector2(0, 56), instant: true);
        _view.ScrollBy(new Vector2(0, 4), instant: true);
        Assert.Equal(["7"], _filled);
        Frame(2);
        CheckView(1, 8);
    }

    [Fact]
    public void Resizing_refills_all_items_and_can_scroll_to_the_end()
    {
        Make(100, "autoScrollMode='LAST'");
        CheckView(93, 99);
        _list.Resize(3);
        Frame(2);
        CheckView(0, 2);
        _list.Clear();
        Assert.Equal((0, 8), (_list.childrenCount, _list.Object.Children.Count(go => !go.ActiveSelf)));
    }

    [Fact]
    public void A_larger_window_shows_more_and_wider_rows()
    {
        _rowAttributes = """left="0" right="0" """;
        Make(100);
        (_view.Panel.Width, _view.Panel.Height) = (500, 640);
        Frame(3);
        CheckView(0, 10);
        Assert.All(_list,
            row => Assert.Equal((500, -250f), (row.Width, row.Transform.LocalPosition.X + row.LocalRect.X)));
    }

    [Fact]
    public void Items_out_of_view_may_hold_placeholders()
    {
        Make(20, "isGenneratePlaceholder='true'");
        Assert.Equal(13, _filled.Count(item => item.EndsWith('-')));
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
        Make(100);
        _list.RemoveElement(7);
        _view.ScrollTo(0, 0.5f, instant: true);
        _list.AddElement(12);
        _view.ScrollTo(0, 0, instant: true);
        _list.Resize(100);
        Frame();
        Assert.Equal(_list.viewObjectCount, _list.Object.ChildCount);
        CheckView(0, 6);
    }

    [Fact]
    public void An_exception_in_one_row_doesnt_affect_the_others()
    {
        Make(3);
        _list.SetUpdateItemCallback((index, _, _) =>
        {
            if (index == 1)
                throw new InvalidOperationException("broken on purpose");
            _filled.Add($"{index}");
        });
        _filled.Clear();
        _list.Resize(3);
        Assert.Equal(["0", "2"], _filled);
    }

    [Theory]
    [InlineData("m_columns='3' x_padding='10'", "0,0 110,0 220,0 0,-60 110,-60 220,-60 0,-120")]
    [InlineData("m_dir='Horizontal'", "0,0 100,0 200,0 300,0 400,0 500,0 600,0")]
    [InlineData("m_dir='Horizontal' m_columns='2'", "0,0 100,0 200,0 300,0 0,-60 100,-60 200,-60")]
    public void Items_stand_in_rows_and_columns(string settings, string positions)
    {
        Make(7, settings);
        var first = _list.allVirtualElements[0].localPosition;
        Assert.Equal(positions, string.Join(' ',
            _list.allVirtualElements.Select(item =>
                $"{item.localPosition.X - first.X},{item.localPosition.Y - first.Y}")));
    }

    private float Scrolled => 200 - _view.Panel.LocalRect.Top;

    private void Make(int count, string settings = "")
    {
        var columns = settings.Contains("m_columns") || settings.Contains("Horizontal") ? "" : "m_columns='1'";
        var listAttributes = _rowAttributes.Contains("right") ? "right='0'" : "";
        var go = Make($"""
            <widget width="600">
              <sprite name="row" active="false" {_rowAttributes} height="50"/>
              <scroll name="view" width="600" height="400">
                <widget name="list" left="0" top="0" {listAttributes}>
                  <XScrollList element="row" y_padding="10" {columns} {settings}/>
                </widget>
              </scroll>
            </widget>
            """);
        (_list, _view) = (go.NeedInChildren<XScrollList>(), go.NeedInChildren<ScrollView>());
        _list.SetUpdateItemCallback((index, ui, isPlaceholder) => _filled.Add($"{index}{(isPlaceholder ? "-" : "")}"));
        _list.Resize(count);
    }

    /// <summary>
    /// Checks that exactly the items from the first to the last index have an element, each at its item's position.
    /// </summary>
    private void CheckView(int first, int last)
    {
        var shown = _list.Object.Children.Where(go => go.ActiveSelf).OrderBy(go => int.Parse(go.Name)).ToList();
        Assert.Equal(Enumerable.Range(first, last - first + 1).Select(i => $"{i}"), shown.Select(go => go.Name));
        Assert.All(shown,
            go => Assert.Equal(_list.allVirtualElements[int.Parse(go.Name)].localPosition, go.Transform.LocalPosition));
    }
}
