using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class CampaignCellTests : WidgetTreeTest
{
    [Theory]
    [InlineData("""{"type":1,"star_level":2,"name":"glade","icon":"i-301"}""", "StarLevel Name")]
    [InlineData("""{"type":2,"free_times":5,"cur_times":2,"icon":"i-301"}""", "reset:3/5 BossTag Name")]
    [InlineData("""{"type":3,"star_level":2,"once":"1 left","icon":"i-301"}""", "Pass:1 left Name")]
    public void Each_type_of_campaign_level_shows_its_own_details(string levelJson, string expected)
    {
        var cell = Make("""
            <sprite width="200" height="100"><XLevel/><object name="StarLevel"><XStarLevel/></object><label name="reset"/><widget name="Highlight"/>
              <object name="ItemList"><XList/></object><viewbox name="Box"/><widget name="BossTag"/><label name="Pass"/><label name="Name"/>
              <widget name="GuideBtn"/></sprite>
            """);
        cell.Need<XLevel>().SetStage(JsonTree.Parse(levelJson)!, false);
        Assert.Equal(expected,
            string.Join(' ',
                cell.GetSubObjects().Where(static child => child.ActiveSelf && child.Name is not ("Box" or "ItemList"))
                    .Select(static child =>
                        child.Name is "reset" or "Pass" ? $"{child.Name}:{TextOf(child)}" : child.Name)));
        Assert.Equal(levelJson.Contains("\"type\":3", StringComparison.Ordinal) ? "Group27" : "Group26",
            cell.Need<Sprite>().Image);
    }
}
