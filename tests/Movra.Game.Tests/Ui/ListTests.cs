/*
 * Checks the list components: XList with its grid, scrolling and removal, the lists with several
 * templates, the reward boxes and the arc layout. Most tests build a small widget tree from XML,
 * resize the list and compare corners in the coordinates of the UI root. The list changes its own
 * element count at once, while the tests run frames before they look at the children of its
 * object.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ListTests : WidgetTreeTest
{
    /// <summary>
    /// The template is inactive, so it does not show up itself. Its size of 80x50 is the basis of
    /// the distances expected below.
    /// </summary>
    private const string CellXml = """<sprite name="cell" active="false" width="80" height="50" left="7" top="9"/>""";

    [Fact]
    public void Elements_are_named_placed_and_brought_into_view()
    {
        var list = MakeList(
            """m_columns="3" x_padding="10" y_padding="5" m_autoAdjustSize="true" autoScrollMode="LAST" """);
        list.Resize(50);

        Assert.Equal("49", list[49].Object.Name);
        // With three columns, element 4 sits in the second column of the second row: 80 + 10 to
        // the right and 50 + 5 down.
        Assert.Equal((90, -55), (Left(list[4]) - Left(list[0]), Top(list[4]) - Top(list[0])));
        // Three columns take 3 * 80 + 2 * 10 = 260. Fifty elements need 17 rows, and the last one
        // has no padding below it.
        Assert.Equal((260, 17 * 55 - 5), (list.parentWidget!.Width, list.parentWidget.Height));
        Assert.Equal(Left(list.parentWidget), Left(list[0]));
        // Scrolling to the last element puts its lower edge, 50 below its top, on the lower edge
        // of the 400 high view.
        Assert.Equal(Top(list.Object.Parent!.Need<Panel>()) - 400, Top(list[49]) - 50);

        list.Resize(2);
        list.RemoveElementBySceneObject(list[0].Object);
        RunFrames();
        // The remaining element keeps the name it was given, although its index is now 0.
        Assert.Equal(["1"], list.Object.Children.Select(child => child.Name));
        list.Clear();
        RunFrames();
        Assert.Equal((0, 0), (list.count, list.Object.ChildCount));
    }

    /// <summary>
    /// Five elements are counted by their distinct left and top edges. A setting of 2 gives two
    /// columns and three rows, but in a horizontal list two rows and three columns. Without it, all
    /// stand in one row.
    /// </summary>
    [Theory]
    [InlineData("", 5, 1)]
    [InlineData("m_columns='2' m_dir='Horizontal'", 3, 2)]
    [InlineData("m_columns='2'", 2, 3)]
    public void In_a_horizontal_list_the_column_setting_means_rows(string attributes, int columns, int rows)
    {
        var list = MakeList(attributes);
        list.Resize(5);
        Assert.Equal((columns, rows), (list.Select(Left).Distinct().Count(), list.Select(Top).Distinct().Count()));
    }

    [Fact]
    public void A_column_places_the_elements_itself()
    {
        var list = Make($"""
            <widget>
              {CellXml}
              <column name="list" gap="6"><XList element="cell"/></column>
            </widget>
            """).NeedInChildren<XList>();
        list.Resize(3);
        // The enclosing column decides the distance: 50 for the cell plus a gap of 6. The total is
        // 3 * 50 + 2 * 6 = 162.
        Assert.Equal([0, -56, -112], list.Select(widget => Top(widget) - Top(list[0])));
        Assert.Equal(162, list.parentWidget!.Height);
    }

    [Fact]
    public void A_template_without_a_widget_creates_no_elements()
    {
        var list = Make("""
            <widget>
              <object name="cell"/>
              <widget name="list"><XList element="cell"/></widget>
            </widget>
            """).NeedInChildren<XList>();
        // The template is a plain object, so there is nothing to lay out: the caller gets null and
        // the count stays 0.
        Assert.Null(list.AddElement(layout: true));
        list.Resize(3);
        Assert.Equal(0, list.count);
    }

    [Fact]
    public void Elements_slide_up_when_one_is_removed()
    {
        var list = MakeList("""m_align="Top" m_columns="1" y_padding="5" """);
        list.Resize(3);
        var (first, second) = (Top(list[0]), Top(list[1]));
        var calls = new List<string>();

        list.RemoveElementBySceneObjectWithTwwenMoveTop(list[0].Object,
            parameters => calls.Add($"pre {parameters.GetInt("w")}x{parameters.GetInt("h")}"),
            _ => calls.Add("later"));

        // The next element already has index 0 but still stands at its old place, from where it
        // slides up during the following frames.
        Assert.Equal(second, Top(list[0]));
        RunFrames(6);
        // Strictly between both places, which shows a movement under way rather than a jump. The
        // second callback has to wait for its end.
        Assert.InRange(Top(list[0]), second + 1, first - 1);
        Assert.Equal(["pre 80x50"], calls);
        Host.Run(0.3f);
        Assert.Equal((first, second), (Top(list[0]), Top(list[1])));

        // Nothing stands below the last element, so no slide is needed and the callback comes
        // before any frame runs.
        list.RemoveElementBySceneObjectWithTwwenMoveTop(list[1].Object, null, _ => calls.Add("at once"));
        Assert.Equal(["pre 80x50", "later", "at once"], calls);
    }

    [Fact]
    public void Clearing_from_a_name_keeps_the_elements_before_it()
    {
        var list = MakeList();
        list.Resize(5);
        list.ClearByListName("2");
        RunFrames();
        // The named element goes too, together with all that follow it.
        Assert.Equal(["0", "1"], list.Object.Children.Select(child => child.Name));
        Assert.Equal(2, list.count);
    }

    [Fact]
    public void Lists_with_several_templates_choose_one_by_its_index()
    {
        var root = Make($"""
            <widget>{CellXml}<label name="text" active="false" text="x"/>
              <widget name="more"><XMoreList element="cell" elements="text"/></widget>
              <widget name="named"><XListForMultiTemplates templateList="cell,text"/></widget>
            </widget>
            """);
        var (moreList, multiTemplateList) =
            (root.NeedInChildren<XMoreList>(), root.NeedInChildren<XListForMultiTemplates>());

        Assert.IsType<Sprite>(moreList.AddElement(0));
        Assert.IsType<Label>(moreList.AddElement(1));
        multiTemplateList.AddElementByIndex(0);
        Assert.Equal("text1", multiTemplateList.AddElementByIndex(1)!.Object.Name);
        // An index below zero or past the last template yields null instead of an exception.
        Assert.Equal([null, null], new[] { -1, 2 }.Select(multiTemplateList.AddElementByIndex));
    }

    [Fact]
    public void Rewards_are_shown_as_boxes_with_counts()
    {
        Files.Add("config/item.json", """{"A":{"iconName":"icon_a"},"B":{"iconName":"icon_b"}}""");
        var rewards = Make("""
            <widget>
              <widget name="box" active="false">
                <XViewBox/>
                <sprite name="Icon"/>
                <widget name="Text"><label name="RbLbl"/></widget>
              </widget>
              <row name="list"><XList element="box"/><XGetViewBoxList/></row>
            </widget>
            """).NeedInChildren<XGetViewBoxList>();
        rewards.SetItemList([new("A", 3), new("B", 12)]);
        // Each box is read back through its child names, so icon and count must both have landed
        // in the box of the same item.
        Assert.Equal(["icon_a 3", "icon_b 12"], rewards.Object.Need<XList>().Select(box =>
            $"{box.Object.Need("Icon").Need<Sprite>().Image} {box.Object.Need("Text/RbLbl").Need<Label>().Text}"));
    }

    /// <summary>
    /// A single point falls on the anchor itself. Two points lie 10 * 0.707 = 7.07 to either side
    /// of it on both axes, so that their middle is again at 10, 0.
    /// </summary>
    [Theory]
    [InlineData(1, "10 0")]
    [InlineData(2, "2.93 -7.07 17.07 7.07")]
    public void An_arc_layout_is_centered_on_its_anchor(int count, string expected)
    {
        var points = UIArcLayout.GetLayoutPoint(new(0, 0), new(10, 0), count, 10, 10);
        Assert.Equal(expected, string.Join(' ', points.Select(point => $"{point.X:0.##} {point.Y:0.##}")));
    }

    private static float Left(LayoutBox box) => MathF.Round(LocalCorner(box, 1).X);

    private static float Top(LayoutBox box) => MathF.Round(LocalCorner(box, 1).Y);

    /// <summary>
    /// Corner 1 is the top left one. World corners are converted to the space of the UI root so
    /// that distances come out in the units of the XML.
    /// </summary>
    private static Vector3 LocalCorner(LayoutBox box, int cornerIndex) =>
        GlobalManager.uiRoot.Transform.InverseTransformPoint(box.WorldCorners[cornerIndex]);

    private XList MakeList(string attributes = "") => Make($"""
        <widget>
          {CellXml}
          <scroll name="view" width="600" height="400">
            <widget name="list" left="0" top="0"><XList element="cell" {attributes}/></widget>
          </scroll>
        </widget>
        """).NeedInChildren<XList>();
}
