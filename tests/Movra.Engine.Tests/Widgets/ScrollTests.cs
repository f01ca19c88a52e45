/*
 * Checks how a ScrollView moves its content by dragging, wheel, scroll bar and code. The
 * constructor puts 20 rows of 100 units into a view 400 high, so the content can be scrolled by
 * 2000 - 400 = 1600 units. Positions are read from the offset of the panel's clip region.
 * Movements that take time need frames to pass before they are checked, while instant ones can be
 * read at once.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class ScrollTests : WidgetTest
{
    private readonly ScrollView _view;
    private readonly Column _content;

    public ScrollTests()
    {
        _view = AddAt<Panel>(Root.Object, "view", 20, 100, 600, 400).Object.AddComponent<ScrollView>();
        _content = Add<Column>(_view.Object);
        (_content.Left, _content.Right, _content.Top) = (0, 0, 0);
        for (var i = 0; i < 20; i++)
            Add<Widget>(_content.Object, "item" + i).Height = 100;
    }

    [Fact]
    public void Content_keeps_gliding_and_springs_back_at_its_ends()
    {
        var initialRect = RectOf(_view.Panel);
        var moves = 0;
        _view.Panel.ClipMoved = _ => moves++;

        Fling(new Vector2(0, 30));
        var unitsAtRelease = ScrolledUnits;
        Host.Run(3);
        // The release leaves the view with the speed of the drag, which must carry the content on
        // by more than 100 units.
        Assert.True(ScrolledUnits > unitsAtRelease + 100, $"{unitsAtRelease} to {ScrolledUnits}");
        Assert.False(_view.IsOutOfBounds);

        _view.ResetPosition();
        // At the top there is nothing above to show, so this drag pulls the content past its end,
        // from where it has to return to 0.
        Fling(new Vector2(0, -30));
        Assert.True(_view.IsOutOfBounds);
        Host.Run(3);

        Assert.Equal(0, ScrolledUnits, 0.5f);
        Assert.Equal(initialRect, RectOf(_view.Panel));
        Assert.True(moves > 10);
    }

    [Fact]
    public void A_view_with_a_maximum_height_and_the_column_around_it_follow_the_content()
    {
        var window = Add<Column>();
        (window.Width, window.MinHeight) = (300, 150);
        var view = Add<Panel>(window.Object);
        view.MaxHeight = 400;
        var text = Add<Label>(view.Object);
        (text.Left, text.Right, text.Top) = (0, 0, 0);

        // The view follows the text up to its maximum of 400. With 5 lines it needs only 136, and
        // the window then stops at its minimum of 150. Heights may be up to one unit greater
        // because of rounding.
        foreach (var (lines, viewHeight, windowHeight) in new[] { (10, 272, 272), (50, 400, 400), (5, 136, 150) })
        {
            text.Text = string.Join('\n', Enumerable.Repeat("line", lines));
            WidgetLayout.Current.Update();
            Assert.InRange(view.Height, viewHeight, viewHeight + 1);
            Assert.InRange(window.Height, windowHeight, windowHeight + 1);
            Assert.Equal(RectOf(view).Top, RectOf(text).Top);
        }
    }

    [Fact]
    public void Code_can_scroll_to_positions_and_objects()
    {
        _view.ScrollTo(0, 1, instant: true);
        Assert.Equal(1600, ScrolledUnits);

        // Showing an object scrolls no further than needed. Coming from below, item3 ends at the
        // top of the view, at 300. Item9 reaches down to 1000 and ends at the bottom, at 1000 -
        // 400 = 600.
        _view.Show(_content.Object.Need("item3"), instant: true);
        Assert.Equal(300, ScrolledUnits);

        _view.Show(_content.Object.Need("item9"));
        Host.Run(2);
        Assert.Equal(600, ScrolledUnits, 0.5f);

        _view.ResetPosition();
        Assert.Equal(0, ScrolledUnits);
        Assert.Equal(new Vector4(0, 0, 600, 400), _view.Panel.ClipRegion);
    }

    [Fact]
    public void A_scroll_bar_shows_the_visible_part_and_the_view_adjusts_to_fewer_rows()
    {
        var bar = AddAt<Widget>(Root.Object, "bar", 0, 100, 10, 400).Object.AddComponent<ScrollBar>();
        var thumb = Add<Widget>(bar.Object, "thumb");
        _view.VerticalBar = bar;
        _view.ScrollTo(0, 1, instant: true);
        Host.Run(0.5f);
        // The view shows a fifth of the content, so the thumb is a fifth of the bar, 80 units. At
        // the end of the content it sits at the bar's lower end.
        Assert.Equal(new Rect(0, 100, 10, 80), RectOf(thumb));

        Pointer.Move(new Vector2(5, 110));
        Pointer.Press();
        // Height 300 is the middle of the bar, which reaches from 100 to 500, and so stands for
        // half of the 1600 units.
        Pointer.Move(new Vector2(5, 300));
        Pointer.Release();
        Assert.Equal(800, ScrolledUnits, 0.5f);

        foreach (var child in _content.Object.Children.Skip(8).ToList())
            child.SetActive(false);
        Host.Run(2);
        // Eight rows are 800 high, which leaves only 400 units to scroll, so the view must come
        // back from 800.
        Assert.Equal(400, ScrolledUnits, 0.5f);
    }

    [Fact]
    public void The_wheel_scrolls_by_steps_and_short_content_stays()
    {
        Pointer.Move(new Vector2(100, 200));
        Pointer.Scroll(new Vector2(0, -2));
        Host.Run(3);
        Assert.InRange(ScrolledUnits, 150, 200);

        // Two rows are shorter than the view, so the content returns to the top and the wheel
        // can't move it.
        foreach (var child in _content.Object.Children.Skip(2).ToList())
            child.SetActive(false);
        Pointer.Scroll(new Vector2(0, -2));
        Host.Run(3);

        Assert.Equal(0, ScrolledUnits, 0.5f);
    }

    /// <summary>How far the content is scrolled down, in units.</summary>
    private float ScrolledUnits => -_view.Panel.ClipOffset.Y;

    /// <summary>
    /// Drags in six steps with a frame after each one, so that the movement has a speed when the
    /// pointer lets go. A positive Y moves the content up and thus scrolls down.
    /// </summary>
    private void Fling(Vector2 movement)
    {
        Pointer.Move(new Vector2(100, 300));
        Pointer.Press();
        for (var i = 0; i < 6; i++)
        {
            Pointer.Move(Pointer.Pointer.Position + movement);
            Host.RunFrame(1 / 60f);
        }
        Pointer.Release();
    }
}
