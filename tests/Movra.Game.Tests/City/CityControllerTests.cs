/*
 * These tests check the rules of the city controller on a player built from JSON, without entering
 * the game or tapping screens. CreateCity has to run first in each test, since it sets the City
 * property that the checks read. Times in the JSON are given relative to Now, so a negative number
 * of seconds means a time that has passed.
 */
namespace Movra.Game.Tests.City;

public sealed class CityControllerTests : GameTest
{
    private ZubCityController City { get; set; } = null!;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>
    /// A building under construction shows one level less, so 30 becomes 29, but 0 stays 0. B7 at
    /// level 40 also shows 39 while its star is unconfirmed, and a construction at the same time
    /// doesn't subtract a second level. B32 gets no star at 40.
    /// </summary>
    [Theory]
    [InlineData("B7", 30, false, 30, 0)]
    [InlineData("B7", 30, true, 29, 0)]
    [InlineData("B7", 40, true, 39, 40)]
    [InlineData("B7", 40, false, 39, 40)]
    [InlineData("B32", 40, false, 40, 0)]
    [InlineData("B32", 40, true, 39, 0)]
    [InlineData("B7", 0, true, 0, 0)]
    public void The_servers_record_of_a_building_is_converted_to_the_level_that_players_see(string type, int level,
        bool isBeingBuilt,
        int visibleLevel, int starToConfirm)
    {
        CreateCity("{}");
        var changes = City.UpdateBuildingInfo(null,
            JsonTree.Create("build_idu", 5, "build_id", type, "build_lv", level), isBeingBuilt)!;
        // UpdateBuildingInfo returns the changes, and the getters see them after they are applied
        // to the player's properties.
        GlobalManager.main_actor!.GetPropController().UpdatePropertySet(changes);
        Assert.Equal((visibleLevel, starToConfirm),
            (City.GetBuildLvByIdu("5"), City.CurBuildingData("5").GetInt("tips")));
    }

    [Theory]
    [InlineData(-5, -100, 0, 1, 0)]
    [InlineData(50, -100, 50, 0, 50)]
    [InlineData(50, 500, 50, 2, 500)]
    public void The_second_construction_queue_is_available_while_it_is_hired(int constructionSeconds, int hireSeconds,
        int expectedFirstSeconds,
        int expectedIdleQueues,
        int expectedSecondSeconds)
    {
        CreateCity(
            $$$"""{"queue":{"1":{"time":{{{Now + constructionSeconds}}},"build_idu":"1"},"2":{"time":0,"queue_time":{{{Now + hireSeconds}}} } } }""");
        // The result is the number of an idle queue, not a count: 1 when the first is free, 2 when
        // the first is busy and the second is hired, and 0 when there is none.
        Assert.Equal(expectedIdleQueues, City.GetIdleBuildingQueue());
        // The clock runs on between writing the JSON and reading it back, so up to two seconds may
        // be missing.
        Assert.InRange(City.GetBuildQueueActiveTime(1), Math.Max(0, expectedFirstSeconds - 2), expectedFirstSeconds);
        Assert.InRange(City.GetBuildQueueActiveTime(2), hireSeconds > 0 ? expectedSecondSeconds - 2 : 0,
            hireSeconds > 0 ? expectedSecondSeconds : 0);
    }

    [Fact]
    public void Buildings_show_their_previous_level_until_their_upgrade_or_star_is_complete()
    {
        CreateCity($$$"""
            {"building_list":{"1":{"build_id":"B1","build_lv":12},"7":{"build_id":"B17","build_lv":50,"tips":50}},
             "queue":{"1":{"time":{{{Now + 100}}},"build_idu":"1"} } }
            """);
        Assert.Equal((11, 49), (City.GetBuildLvByIdu("1"), City.GetBuildLvByIdu("7")));
        // Confirming the star clears the flag that held the building at 49.
        City.RemoveBuildStarTipFlag(7);
        Assert.Equal(50, City.GetBuildLvByIdu("7"));
    }

    /// <summary>
    /// The condition is null when the building is allowed. An empty text still means a refusal, as
    /// for B3 at level 1.
    /// </summary>
    [Theory]
    [InlineData("B1", 5, 900_000, null)]
    [InlineData("B1", 5, 99, "Not enough resources.")]
    [InlineData("B1", 6, 900_000, "Wall Level: 5")]
    [InlineData("B7", 5, 900_000, "Castle Level: 5")]
    [InlineData("B3", 1, 900_000, "")]
    [InlineData("B3", 2, 900_000, null)]
    [InlineData("B32", 1, 900_000, "Castle Level: 30")]
    public void The_first_unmet_condition_is_named(string type, int level, int stone, string? unmetCondition)
    {
        LocalizationMgr.instance.Start();
        CreateCity("""
            {"building_list":{"1":{"build_id":"B1","build_lv":4},"2":{"build_id":"B2","build_lv":4},"61":{"build_id":"B3"},
             "62":{"build_id":"B3"}}}
            """, stone);
        Assert.Equal((unmetCondition is null, unmetCondition),
            (City.CanBuildBuilding(type, level, out var condition), condition));
    }

    /// <summary>
    /// Without isNew the existing B3 in slot 61 is found. With it, the next free slot for that
    /// type, 62, is returned, or an empty string if there is none.
    /// </summary>
    [Theory]
    [InlineData("B3", false, "61")]
    [InlineData("B3", true, "62")]
    [InlineData("B19", true, "20")]
    [InlineData("B22", true, "")]
    public void FindBuild_returns_an_existing_building_or_a_free_slot(string type, bool isNew, string slot)
    {
        CreateCity("""{"building_list":{"1":{"build_id":"B1","build_lv":4},"61":{"build_id":"B3","build_lv":1}}}""");
        Assert.Equal(slot, City.FindBuild(type, isNew));
    }

    /// <summary>
    /// With 250 seconds left the end is near enough, with 900 it isn't. Research with 250 seconds
    /// left is sufficient even if the construction needs 900, while times that have passed don't
    /// count.
    /// </summary>
    [Theory]
    [InlineData(250, 0, true)]
    [InlineData(900, 0, false)]
    [InlineData(900, 250, true)]
    [InlineData(-5, -5, false)]
    public void A_construction_or_research_can_be_finished_for_free_near_its_end(int constructionSeconds,
        int researchSeconds, bool isFree)
    {
        CreateCity($$$"""
            {"building_list":{"20":{"build_id":"B19","build_lv":2,"tech_id":"FARMING",
             "end_time":{{{Now + researchSeconds}}} } },
             "queue":{"1":{"time":{{{Now + constructionSeconds}}},"build_idu":"1"} } }
            """);
        Assert.Equal(isFree, City.BuildingCanFreeBuild("1"));
    }

    /// <summary>
    /// Wood and R are plentiful, so stone alone can run short. The spaces between the closing
    /// braces are needed, because three in a row would be read as the end of an interpolation.
    /// </summary>
    private void CreateCity(string cityJson, int stone = 0) =>
        City = CreatePlayer(JsonTree.Parse($$$"""
            {"maincity":{{{cityJson}}},"user_info":{"score":{"W":900000,"R":900000,"S":{{{stone}}} } } }
            """)!).GetZubCityController();
}
