/*
 * Checks the rectangles that widgets, rows, columns and grids get from their edges, their content
 * and the window size. Tests build a small tree below the UI root, change it and compare exact
 * numbers. Rectangles have their origin at the bottom left, while Top is a distance from the
 * parent's upper edge, so many expected values start from the design height of 1024. Some tests
 * run the layout or a frame first; others read sizes straight after a change, which must then be
 * up to date already.
 */
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Widgets;

public class LayoutTests : WidgetTest
{
    [Fact]
    public void A_row_is_as_high_as_the_wrapped_text_in_it()
    {
        var sheet = Add<Column>("sheet");
        sheet.Width = 300;
        var row = Add<Row>(sheet.Object);
        (row.Left, row.Right) = (0, 0);
        AddBox(row, 100, 10);
        var column = Add<Column>(row.Object);
        // The column takes what the box leaves of the row, 300 - 100 = 200, and that is the width
        // at which the label wraps.
        column.Grow = 1;
        var text = Add<Label>(column.Object);
        (text.Left, text.Right, text.FontSize, text.Text) = (0, 0, 20, "one two three four five six");

        WidgetLayout.Current.Update();

        // The division turns the height into a number of lines, so 2 means that the text wrapped
        // once.
        Assert.Equal((200, 2), (text.Width, text.Height / 27));
        Assert.Equal((text.Height, text.Height), (row.Height, sheet.Height));
        Assert.DoesNotContain(Logged, line => line.Text.Contains("depends on itself", StringComparison.Ordinal));
    }

    [Fact]
    public void Edges_follow_the_parent_and_other_objects_immediately()
    {
        var window = Add<Widget>("window");
        (window.Left, window.Right, window.Top, window.Bottom) = (20, 20, 100, 200);
        // The group is no widget, so the icon's edges refer to the window around it and the
        // group's offset of 7 must not show in the result.
        var group = new SceneObject("group", window.Object);
        group.Transform.LocalPosition = new(7, 7, 0);
        var icon = Add<Widget>(group, "icon");
        (icon.Width, icon.Height, icon.Left, icon.Top) = (50, 40, 10, 12);
        var caption = Add<Widget>(window.Object, "caption");
        (caption.Width, caption.Height, caption.LeftTo, caption.LeftAt, caption.Left, caption.Middle) =
            (80, 30, icon.Object, 1, 8, 5);

        // The window is 640 - 20 - 20 = 600 wide and 1024 - 100 - 200 = 724 high, with its upper
        // edge at 924. The icon lies 12 below that edge: 924 - 12 - 40 = 872. The caption starts 8
        // after the icon's right edge, 30 + 50 + 8 = 88, and its middle is 5 above the window's
        // middle: 562 + 5 - 15 = 552.
        Assert.Equal(new Rect(20, 200, 600, 724), RectOf(window));
        Assert.Equal(new Rect(30, 872, 50, 40), RectOf(icon));
        Assert.Equal(new Rect(88, 552, 80, 30), RectOf(caption));

        Host.Application.SetScreenSize(1280, 1024);
        // A negative distance extends the window beyond its parent: 1024 + 30 - 200 = 854.
        window.Top = -30;
        Host.RunFrame(0.02f);

        Assert.Equal(1240, window.Width);
        Assert.Equal(854, window.Height);
        Assert.Equal(88, RectOf(caption).X);
    }

    [Fact]
    public void The_background_of_a_row_takes_no_space_and_follows_its_content()
    {
        var row = Add<Row>("pill");
        var background = Add<Widget>(row.Object, "ground");
        (background.Left, background.Right, background.Top, background.Bottom) = (-2, 0, 0, 0);
        var icon = Add<Widget>(row.Object, "icon");
        (icon.Width, icon.Height) = (30, 28);
        Host.RunFrame(0.02f);
        // The background has both side edges set, so the row leaves it out of its own width. It
        // gets 30 + 2 = 32, because its left edge lies 2 outside the row.
        Assert.Equal((30, 28, 32), (row.Width, row.Height, background.Width));
        icon.Width = 50;
        Host.RunFrame(0.02f);
        Assert.Equal((50, 52), (row.Width, background.Width));
    }

    /// <summary>
    /// The smaller of width / 640 and height / 1024 is the scale, and the other direction gets more
    /// units. For 320 x 1024 that is 0.5 pixels per unit, hence 640 x 2048 units.
    /// </summary>
    [Theory]
    [InlineData(640, 1024, 640, 1024, 1)]
    [InlineData(1280, 2048, 640, 1024, 2)]
    [InlineData(1920, 1024, 1920, 1024, 1)]
    [InlineData(320, 1024, 640, 2048, 0.5f)]
    public void The_design_size_fits_into_any_window(int width, int height, float widthInUnits, float heightInUnits,
        float pixelsPerUnit)
    {
        Host.Application.SetScreenSize(width, height);
        Host.Run(1);

        Assert.Equal(new(widthInUnits, heightInUnits), Root.WindowSize);
        Assert.Equal(pixelsPerUnit, Root.PixelsPerUnit);
        // In world space the panel stays 2 high whatever the window size, up to rounding.
        Assert.Equal(2, (Root.Panel.WorldCorners[1] - Root.Panel.WorldCorners[0]).Y, 0.001f);
    }

    [Fact]
    public void A_pivot_changes_without_moving_the_widget_or_its_children()
    {
        // An odd width puts the middle at half a unit, where a careless change of pivot would
        // shift the widget by rounding.
        var line = Add<Widget>();
        (line.Width, line.Height) = (101, 20);
        var end = Add<Widget>(line.Object);
        var (rect, endRect) = (RectOf(line), RectOf(end));

        line.Pivot = Pivot.Left;

        Assert.Equal(rect, RectOf(line));
        Assert.Equal(endRect, RectOf(end));
        // With the pivot on the left, the widget grows only to the right. Around a middle pivot,
        // 200 more units would move the left edge by 100.
        line.Width = 301;
        Assert.Equal(rect.X, RectOf(line).X);
    }

    [Fact]
    public void A_panel_on_a_widget_covers_it_and_leaves_it_in_place()
    {
        var widget = Add<Widget>();
        (widget.Left, widget.Top, widget.Width, widget.Height) = (30, 40, 101, 50);

        var panel = widget.Object.AddComponent<Panel>();

        // The upper edge is 40 below the top of the screen, so the lower one is at 1024 - 40 - 50
        // = 934.
        Assert.Equal(new Rect(30, 934, 101, 50), RectOf(widget));
        Assert.Equal(RectOf(widget), RectOf(panel));
        widget.Width = 201;
        Assert.Equal(RectOf(widget), RectOf(panel));
        Assert.Equal(new Rect(30, 934, 201, 50), RectOf(widget));
    }

    [Fact]
    public void Copies_adjust_their_size_to_their_own_content()
    {
        var row = Add<Row>();
        var text = Add<Label>(row.Object, "text");
        text.Text = "short";
        var panel = Add<Panel>(row.Object, "panel");
        (panel.Top, panel.Bottom, panel.Left) = (0, 0, 0);
        var copy = row.Object.Clone(Root.Object);

        copy.Need("text").Need<Label>().Text = "longer";

        // A character is 11 wide here, so "longer" takes 66 and "short" 55. The copy must measure
        // its own label, and the source row must not notice the change.
        Assert.Equal(66, copy.Need<Row>().Width);
        Assert.Equal(66, copy.Need("panel").Need<Panel>().Width);
        Assert.Equal(55, row.Width);
    }

    [Fact]
    public void Rows_skip_hidden_and_destroyed_widgets_and_share_the_remaining_space()
    {
        var row = Add<Row>();
        (row.Left, row.Right, row.Top, row.Gap) = (20, 20, 0, 10);
        var background = Add<Widget>(row.Object);
        (background.Left, background.Right, background.Top, background.Bottom) = (0, 0, 0, 0);
        var icon = AddBox(row, 50, 40);
        var text = AddBox(row, 1, 20);
        text.Grow = 1;
        var hidden = AddBox(row, 80, 80);
        hidden.Object.SetActive(false);
        var destroyed = AddBox(row, 80, 90);
        var mark = AddBox(row, 30, 30);
        // No frame runs between this call and the checks, so the row has to leave out the
        // destroyed box at once.
        EngineObject.Destroy(destroyed.Object);

        Assert.Equal((600, 40), (row.Width, row.Height));
        Assert.Equal(new Rect(20, 984, 600, 40), RectOf(background));
        Assert.Equal(new Rect(20, 984, 50, 40), RectOf(icon));
        // The growing box gets 600 - 50 - 30 minus two gaps of 10, which is 500, instead of its
        // own width of 1. Boxes are centred in the row's height of 40, so this one lies 10 above
        // the lower edge.
        Assert.Equal(new Rect(80, 994, 500, 20), RectOf(text));
        Assert.Equal(new Rect(590, 989, 30, 30), RectOf(mark));

        hidden.Object.SetActive(true);

        // The box that is shown again takes 80 and one more gap: 500 - 90 = 410.
        Assert.Equal(410, text.Width);
        Assert.Equal(80, row.Height);
    }

    [Fact]
    public void A_column_grows_with_wrapped_texts()
    {
        var column = Add<Column>();
        (column.Left, column.Top, column.Width, column.Padding, column.Gap) = (0, 0, 220, 10, 4);
        var text = Add<Label>(column.Object);
        var below = AddBox(column, 30, 30);

        text.Text = "twenty letters are here and more";

        // The padding leaves 200 of the width for the text, which needs two lines there.
        Assert.Equal(55, text.Height);
        Assert.Equal(10 + 55 + 4 + 30 + 10, column.Height);
        Assert.Equal(new Rect(10, 1024 - 10 - 55 - 4 - 30, 30, 30), RectOf(below));
    }

    [Fact]
    public void A_grid_starts_new_rows_by_width_or_number_of_columns()
    {
        var grid = Add<Grid>();
        (grid.Left, grid.Top, grid.Width, grid.Gap, grid.RowGap) = (0, 0, 230, 10, 20);
        // Three cells and two gaps fill the width exactly, 3 * 70 + 2 * 10 = 230, so the fourth
        // cell starts the second row.
        var cells = Enumerable.Range(0, 5).Select(_ => AddBox(grid, 70, 50)).ToList();

        Assert.Equal(new Rect(80, 904, 70, 50), RectOf(cells[4]));
        Assert.Equal(120, grid.Height);

        grid.Columns = 2;
        cells[0].Object.SetActive(false);

        // Without the hidden cell, the two columns hold cells 1 and 2, then 3 and 4. The last cell
        // therefore stays in the second place of the second row, while cell 1 moves to the very
        // first place.
        Assert.Equal(new Rect(80, 904, 70, 50), RectOf(cells[4]));
        Assert.Equal(new Rect(0, 974, 70, 50), RectOf(cells[1]));
    }

    private static Widget AddBox(LayoutBox parent, int width, int height)
    {
        var box = Add<Widget>(parent.Object);
        (box.Width, box.Height) = (width, height);
        return box;
    }
}
