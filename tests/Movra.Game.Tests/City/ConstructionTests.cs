/*
 * Upgrades and adds buildings through the city controller and checks levels, resources, the
 * building queue and events. Both tests enter through EnterAndRecordEvents, whose listeners write
 * texts to m_events. The reply callbacks write to the same list, so it serves both to wait for
 * progress and to check afterwards what has happened.
 */
namespace Movra.Game.Tests.City;

/// <summary>Tests the construction and the upgrade of buildings.</summary>
public sealed class ConstructionTests() : ServerTest("""
    {"user_info":{"score":{"D":100000,"W":900000,"R":900000,"S":900000,"I":900000,"G":900000}},
     "maincity":{"building_list":{"1":{"build_lv":4},"2":{"build_lv":4}}}}
    """)
{
    private readonly List<string> m_events = [];

    [Fact]
    public void A_castle_upgrade_fires_an_event_at_its_start_and_raises_the_level_at_its_end()
    {
        var city = EnterAndRecordEvents();
        // Reads the level before the upgrade, because the price and the expected event refer to
        // the level after it: from level 4, the row is that of level 5 and the event
        // "role_level_up 5".
        var (level, nextLevelRow) = (city.castleLevel, ZubCityController.GetBuildingCfg("B1", city.castleLevel + 1)!);
        var oldWood = city.SelfRes.GetInt64("W");
        Assert.True(city.CanBuildBuilding("B1", level + 1, out var condition), condition);

        city.UpgradeBuilding("B1", "1", 0, _ => m_events.Add("sent"));
        WaitFor(() => m_events.Contains("sent"));
        Assert.Equal(level, city.castleLevel);
        Assert.True(city.BuildOnUpgrade(1));
        Assert.Equal(oldWood - nextLevelRow.GetInt64("need_res.W"), city.SelfRes.GetInt64("W"));
        Assert.Contains($"role_level_up {level + 1}", m_events);

        city.BuildingDiamondBuild("1", 1, null);
        WaitFor(() => m_events.Contains("complete 1"));
        Assert.Equal(level + 1, city.castleLevel);
        // Fails if the end of the construction fires the event a second time.
        Assert.Single(m_events, e => e.StartsWith("role_level_up"));
    }

    [Fact]
    public void A_building_is_finished_when_its_time_is_over_and_a_second_construction_is_refused_until_then()
    {
        var city = EnterAndRecordEvents();
        var slot = city.FindBuild("B6", true)!;
        city.AddBuilding("B6", slot, 0, reply => m_events.Add("sent"));
        WaitFor(() => m_events.Contains("sent"));
        Assert.Equal(0, city.GetBuildLvByIdu(slot));
        Assert.Equal(0, city.GetIdleBuildingQueue());
        // Its callback would record "too many". The list is checked after the first building is
        // complete, which leaves a late reply time to show up.
        city.AddBuilding("B3", city.FindBuild("B3", true)!, 0, _ => m_events.Add("too many"));

        WaitFor(() => m_events.Contains("complete " + slot));
        Assert.Equal(1, city.GetBuildLvByIdu(slot));
        Assert.Equal(1, city.GetIdleBuildingQueue());
        Assert.DoesNotContain("too many", m_events);
    }

    private ZubCityController EnterAndRecordEvents()
    {
        var player = EnterGame();
        UIMgr.instance.eventService.SetEventListener("build_complete", null,
            e => m_events.Add("complete " + e.ps.GetString("idu")));
        player.GetEventController().SetEventListener("role_level_up", null,
            e => m_events.Add("role_level_up " + e.ps.GetString("level")));
        return player.GetZubCityController();
    }
}
