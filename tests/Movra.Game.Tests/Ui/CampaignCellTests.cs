using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class CampaignCellTests : WidgetTreeTest
{
    [Theory]
    [InlineData("""{"type":1,"star_level":2,"name":"glade","icon":"i-301"}""", "StarLevel Name")]
    [InlineData("""{"type":2,"free_times":5,"cur_times":2,"icon":"i-301"}""", "reset:3/5 BossTag Name")]
    [InlineData("""{"type":3,"star_level":2,"once":"1 left","icon":"i-301"}""", "Pass:1 left Name")]
    public void A_campaign_level_shows_the_parts_for_its_type(string row, string expected)
    {
        var level = Make("""
            <sprite width="200" height="100"><XLevel/><object name="StarLevel"><XStarLevel/></object><label name="reset"/><widget name="Highlight"/>
              <object name="ItemList"><XList/></object><viewbox name="Box"/><widget name="BossTag"/><label name="Pass"/><label name="Name"/>
              <widget name="GuideBtn"/></sprite>
            """);
        level.Need<XLevel>().SetStage(JsonTree.Parse(row)!, false);
        Assert.Equal(expected,
            string.Join(' ',
                level.GetSubObjects().Where(static part => part.ActiveSelf && part.Name is not ("Box" or "ItemList"))
                    .Select(static part =>
                        part.Name is "reset" or "Pass" ? $"{part.Name}:{TextOf(part)}" : part.Name)));
        Assert.Equal(row.Contains("\"type\":3", StringComparison.Ordinal) ? "Group27" : "Group26",
            level.Need<Sprite>().Image);
    }
}
