/*
 * Checks how XLayout sizes, styles, reuses and fills its rows. Each test that needs styles
 * registers a style table and two widget templates through AddStyles, then builds a panel with
 * MakeLayout and reads back sizes, positions or label texts. Files must be added before the panel
 * that uses them is built. Positions are compared only after Layout has run.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class LayoutPanelTests : WidgetTreeTest
{
    /// <summary>
    /// The expected text is the panel size, then the top left corners of the 100x20 and the 80x30
    /// widget. Without settings the panel is as wide as the wider widget and 20 + 30 = 50 high.
    /// Padding 10 leaves the size alone but puts a gap of 10 between the rows, half of it above the
    /// top edge. When the minimum width exceeds the maximum, the maximum wins. RIGHT moves the
    /// narrower widget by 100 - 80 = 20.
    /// </summary>
    [Theory]
    [InlineData("", "100x50 0,0 0,-20")]
    [InlineData("\"padding\":10,", "100x50 0,5 0,-25")]
    [InlineData("\"max_width\":90,", "90x50 0,0 0,-20")]
    [InlineData("\"min_width\":120,\"min_height\":70,\"adjust_widget\":true,", "120x140 0,0 0,-70")]
    [InlineData("\"min_width\":300,\"max_width\":200,", "200x50 0,0 0,-20")]
    [InlineData("\"align\":\"RIGHT\",", "100x50 0,0 20,-20")]
    public void Widgets_are_sized_and_placed_by_the_style(string style, string expected)
    {
        // With two dollar signs only double braces interpolate, so the single ones stay JSON. A
        // style fragment must therefore end with its own comma.
        AddStyles($$"""{"default":{ {{style}} "wide":"wide","high":"high"} }""");
        var layout = MakeLayout();
        layout.AddWidget("wide", out var wide).AddWidget("high", out var high).Layout();

        Assert.Equal(expected, $"{layout.Width}x{layout.Height} {DescribeCorner(wide!)} {DescribeCorner(high!)}");

        string DescribeCorner(Widget widget)
        {
            // The local position is that of the pivot, so the pivot's share of the size is taken
            // off to reach the top left corner, which is then measured from the panel's own
            // corner. Y grows upwards, hence the negative rows.
            var (corner, rect) = (widget.Transform.LocalPosition, layout.LocalRect);
            var x = corner.X - widget.Width * widget.Pivot.GetOffset().X - rect.X;
            var y = corner.Y + widget.Height * (1 - widget.Pivot.GetOffset().Y) - rect.Top;
            return $"{x:0},{y:0}";
        }
    }

    [Fact]
    public void A_style_inherits_missing_values_from_its_parents()
    {
        AddStyles(
            """{"default":{"lbl_style":"text","font_size":20},"a":{"font_size":30,"text_color":"255.0.0"},"b":{"padding":5}}""");
        var layout = MakeLayout().SetCSSTag("a");
        var inner = layout.AddHorizontal().SetCSSTag("b");
        // An unknown tag sets nothing itself, so this panel shows pure inheritance: font size 30
        // from the nearest "a" and padding 5 from "b" above that.
        var innermost = inner.AddVertical().SetCSSTag("a").AddHorizontal().SetCSSTag("no such style");

        innermost.AddText("x", out var redLabel).EndColor();
        Assert.Equal(("[FF0000]x[-]", 30, 5), (redLabel!.Text, innermost.font_size, innermost.padding));
        Assert.Equal((30, 5, 0), (inner.font_size, inner.padding, layout.padding));
        // The same tag gives 20 here because no "a" encloses it: values come from the enclosing
        // panels, not from the tag alone.
        Assert.Equal(20, MakeLayout().AddHorizontal().SetCSSTag("b").font_size);
    }

    [Fact]
    public void A_cleared_panel_reuses_its_rows()
    {
        AddStyles("""{"default":{"lbl_style":"text"},"big":{"font_size":50}}""");
        var layout = MakeLayout();
        var row = layout.AddHorizontal().SetCSSTag("big").AddText("one").AddText("two");
        layout.AddEmptyRow(40).Layout();
        var height = layout.Height;

        layout.Clear();
        RunFrames();
        Assert.Empty(layout.Object.Children);
        // The row is the same object, but it must have lost its "big" style and its two labels, as
        // the size 20 and the single child show.
        Assert.Same(row, layout.AddHorizontal());
        row.AddText("one", out var label);
        layout.Layout();
        Assert.Equal((20, 1), (label!.FontSize, row.Object.ChildCount));
        // A drop of more than 40 proves that the empty row is gone and that the reused row has
        // become lower as well.
        Assert.InRange(layout.Height, 1, height - 41);
    }

    [Fact]
    public void Adding_requirements_returns_whether_the_player_has_enough()
    {
        Files.Add("config/item.json", """{"a":{"iconName":"i-301"},"b":{"iconName":"i-301"}}""");
        AddPlayer("""{"bagView":{"item_list":{"a":2,"b":5}},"diamond":3}""");
        var layout = MakeLayout();
        Assert.True(layout.AddItemNeedList([new ID_Count("a", 2), new ID_Count("b", 0)]));
        // A list of strings alternates id and count. One item that falls short makes the whole
        // result false, yet both are still listed.
        Assert.False(layout.AddItemNeedList(["a", "3", "b", "1"]));
        Assert.True(layout.AddItemNeedList(new List<ID_Count>()));
        Assert.Equal((true, false), (layout.AddDiamondNeed(3, "money_count"), layout.AddDiamondNeed(4, "money_count")));
        // Labels read owned/needed. The requirement of 0 "b" leaves no label, and neither does the
        // empty list.
        Assert.Equal(["(2/2)", "(2/3)", "(5/1)", "3", "4"],
            layout.Object.GetComponentsInChildren<Label>(false).Select(label => label.Text)
                .Where(text => text.Length > 0));
    }

    [Fact]
    public void Rewards_are_listed_with_their_amounts()
    {
        Files.Add("config/item.json", """{"a":{"iconName":"i-301"}}""");
        var layout = MakeLayout();
        layout.AddRewards(JsonTree.Parse("""{"money":0,"exp":5,"steel":1500,"item_list":["a","7"]}""")).Layout();
        layout.AddResourceRewards(JsonTree.Create("diamond", 3, "ti", 4), 1);
        Assert.All(layout.Object.GetComponentsInChildren<Widget>(),
            widget => Assert.Equal(GlobalManager.uiRoot.Layer, widget.Object.Layer));
        // The money of 0 is left out, and 1500 is shortened to 1.5K.
        Assert.Equal([" X 5", " X 1.5K", " X 7", " X 3", " X 4"],
            layout.Object.GetComponentsInChildren<Label>(false).Select(label => label.Text)
                .Where(text => text.Length > 0));
    }

    private void AddStyles(string styles)
    {
        Files.Add("config/css.json", styles);
        Files.Add("cssRoot/wide.xml", """<template><widget width="100" height="20"/></template>""");
        Files.Add("cssRoot/high.xml", """<template><widget width="80" height="30"/></template>""");
    }

    private XLayout MakeLayout() => Make("<object><XLayout/></object>").Need<XLayout>();
}
