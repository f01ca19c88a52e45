using Movra.Engine;

namespace Movra.Game.Tests.City;

public sealed class CityModelTests : GameTest
{
    private ZubCityController City { get; set; } = null!;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    [Theory]
    [InlineData("B7", 30, false, 30, 0)]
    [InlineData("B7", 30, true, 29, 0)]
    [InlineData("B7", 40, true, 39, 40)]
    [InlineData("B7", 40, false, 39, 40)]
    [InlineData("B32", 40, false, 40, 0)]
    [InlineData("B32", 40, true, 39, 0)]
    [InlineData("B7", 0, true, 0, 0)]
    public void A_servers_record_shows_the_level_that_the_player_knows(string type, int level, bool isBeingBuilt, int shown, int tips)
    {
        Enter("{}");
        var changes = City.UpdateBuildingInfo(null, JsonTree.Create("build_idu", 5, "build_id", type, "build_lv", level), isBeingBuilt)!;
        GlobalManager.main_actor!.GetPropController()!.UpdatePropertySet(changes);
        Assert.Equal((shown, tips), (City.GetBuildLvByIdu("5"), City.CurBuildingData("5").GetInt("tips")));
    }

    [Theory]
    [InlineData(-5, -100, 0, 1, 0)]
    [InlineData(50, -100, 50, 0, 50)]
    [InlineData(50, 500, 50, 2, 500)]
    public void The_second_queue_counts_while_it_is_hired(int firstEnd, int hireEnd, int firstLeft, int idle, int secondLeft)
    {
        Enter($$$"""{"queue":{"1":{"time":{{{Now + firstEnd}}},"build_idu":"1"},"2":{"time":0,"queue_time":{{{Now + hireEnd}}} } } }""");
        Assert.Equal(idle, City.GetIdleBuildingQueue());
        Assert.InRange(City.GetBuildQueueActiveTime(1), Math.Max(0, firstLeft - 2), firstLeft);
        Assert.InRange(City.GetBuildQueueActiveTime(2), hireEnd > 0 ? secondLeft - 2 : 0, hireEnd > 0 ? secondLeft : 0);
    }

    [Fact]
    public void Running_constructions_and_open_stars_are_lowered_once()
    {
        Enter($$$"""
            {"building_list":{"1":{"build_id":"B1","build_lv":12},"7":{"build_id":"B17","build_lv":50,"tips":50}},
             "queue":{"1":{"time":{{{Now + 100}}},"build_idu":"1"} } }
            """);
        Assert.Equal((11, 49), (City.GetBuildLvByIdu("1"), City.GetBuildLvByIdu("7")));
        City.RemoveBuildStarTipFlag(7);
        Assert.Equal(50, City.GetBuildLvByIdu("7"));
    }

    private void Enter(string maincity) =>
        City = CreatePlayer(JsonTree.Parse($$"""{"maincity":{{maincity}}}""")!).GetZubCityController()!;
}
