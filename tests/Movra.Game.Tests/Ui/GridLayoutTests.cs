/*
 * Checks the layout helpers of UIGridEx and lists whose entries can expand. The layout tests build
 * cells from short type names, arrange them inside a parent and compare a text of all positions.
 * The tree test measures the upper edges of the entries before and after expanding them, from code
 * and by clicks.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class GridLayoutTests : WidgetTreeTest
{
    /// <summary>
    /// The expected text lists the position of each widget relative to the parent's upper left corner, and then the
    /// parent's size. Before the layout, the parent measures 300 x 100 units.
    /// </summary>
    [Theory]
    [InlineData("a b", 0, 10, Pivot.TopLeft, false, "0,0 110,0 - 300x100")]
    [InlineData("a b", 0, 10, Pivot.Center, false, "70,30 180,30 - 300x100")]
    [InlineData("a b a", 2, 10, Pivot.TopLeft, true, "0,0 110,0 0,50 - 160x70")]
    [InlineData("b a", 1, 0, Pivot.BottomRight, false, "200,40 200,80 - 300x100")]
    [InlineData("half a", 1, 0, Pivot.TopLeft, true, "0,0 0,10 - 100x30")]
    [InlineData("", 0, 10, Pivot.Center, true, " - 2x2")]
    public void Table_layout_places_widgets(string widgets, int columns, int padding, Pivot align, bool adjustsParent,
        string expected)
    {
        var (parent, children) = MakeCells(widgets);
        // For "a b a" in two columns, the columns are 100 and 50 wide and the rows 40 and 20 high.
        // With 10 between them the block measures 160 x 70, and the third cell starts at 40 + 10 =
        // 50. The alignment places the whole block: centered, 160 x 40 starts at 70,30. An empty
        // table shrinks the parent to 2 x 2.
        UIGridEx.TableLayout(parent, children, columns, padding, padding, align, adjustsParent);
        Assert.Equal(expected, Describe(parent, children));
    }

    [Theory]
    [InlineData(true, Pivot.TopLeft, "5,5 115,5 - 300x100")]
    [InlineData(true, Pivot.Bottom, "70,75 180,55 - 300x100")]
    [InlineData(false, Pivot.Right, "195,15 245,45 - 300x100")]
    public void Row_layout_places_widgets(bool horizontal, Pivot align, string expected)
    {
        var (parent, children) = MakeCells("a b");
        // The margin keeps the cells off the aligned edge, and the padding separates them: 5 + 100
        // + 10 = 115. Across the row each cell is aligned by its own size, so at the bottom the
        // cells start at 100 - 5 - 20 = 75 and 100 - 5 - 40 = 55.
        UIGridEx.RowLayout(parent, children, horizontal, padding: 10, margin: 5, align, adjustParentSize: false);
        Assert.Equal(expected, Describe(parent, children));
    }

    [Theory]
    [InlineData("""<widget name="list"><XList element="node" m_columns="1"/></widget>""",
        """<sprite name="node" active="false" width="200" height="40">""")]
    [InlineData("""<column name="list"><XList element="node"/></column>""", """<column name="node" active="false">""")]
    public void Expanded_entries_move_the_following_ones_down(string listXml, string entryXml)
    {
        // The given entry is an open tag that is closed here to match. A sprite entry needs its
        // content placed 40 below the top, while a column arranges header and content itself.
        var list = Make($"""
            <widget>{entryXml}<XTree header="header" content="content" switchButton="switch"/>
                <sprite name="header" width="200" height="40"><button name="switch" width="30" height="30"/></sprite>
                <sprite name="content" top="{(entryXml.StartsWith("<column") ? "" : "40")}" width="200" height="100"/>
              {(entryXml.StartsWith("<column") ? "</column>" : "</sprite>")}{listXml}</widget>
            """).NeedInChildren<XList>();
        list.Resize(3);
        Assert.Equal([0, -40, -80], ReadTops());
        var first = list[0].Object.Need<XTree>();
        first.isExpand = true;
        first.UpdateUI();
        RunFrames();
        // The open content adds 100 to the first entry's 40, so the others move down by 100.
        Assert.Equal([0, -140, -180], ReadTops());
        first.isExpand = false;
        first.UpdateUI();
        var states = new List<bool>();
        // Set only now, the callback records just the two clicks and not the changes made from
        // code.
        list[1].Object.Need<XTree>().m_cb = states.Add;

        Click(list[1].Object, "switch");
        Assert.Equal([0, -40, -180], ReadTops());
        Assert.Equal(140, list[1].Height);
        Click(list[1].Object, "switch");
        Assert.Equal([0, -40, -80], ReadTops());
        Assert.Equal([true, false], states);

        // Tops are measured from the first entry, so the place of the list itself doesn't matter.
        IEnumerable<float> ReadTops() => list.Select(widget => TopLeft(widget).Y - TopLeft(list[0]).Y);
    }

    private static Vector2 TopLeft(LayoutBox box)
    {
        // Corner 1 is the upper left one. It is converted to interface units, and rounding removes
        // small errors of the conversion.
        var point = GlobalManager.uiRoot.Transform.InverseTransformPoint(box.WorldCorners[1]);
        return new(MathF.Round(point.X), MathF.Round(point.Y));
    }

    /// <summary>
    /// The Y axis points up, so the vertical difference is taken the other way round to give
    /// distances below the parent's top.
    /// </summary>
    private static string Describe(Widget parent, List<Widget> children) =>
        string.Join(' ',
            children.Select(child => $"{TopLeft(child).X - TopLeft(parent).X},{TopLeft(parent).Y - TopLeft(child).Y}"))
        + $" - {parent.Width}x{parent.Height}";

    private (Widget Parent, List<Widget> Children) MakeCells(string cellTypes)
    {
        // The cells differ in pivot as well as size, so a layout that ignores the pivot gives
        // wrong positions. The last type is scaled and takes up only 50 x 10.
        var cells = cellTypes.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => name switch
        {
            "a" => """<widget width="100" height="20" pivot="TopLeft"/>""",
            "b" => """<widget width="50" height="40"/>""",
            _ => """<widget width="100" height="20" scale="0.5" pivot="BottomRight"/>""",
        });
        var parent = Make($"""<widget width="300" height="100">{string.Concat(cells)}</widget>""").Need<Widget>();
        return (parent, UIGridEx.ActiveWidgets(parent));
    }
}
