/*
 * Calls the city controller directly and checks both its answers and the stored properties it
 * works on. Several tests overwrite client data on purpose, to see whether the server's state
 * comes back or to reach a state without playing up to it. The starting JSON gives the stock from
 * which the expected numbers are counted: 5 intact and 3 damaged T1 traps and 20 soldiers. Replies
 * are awaited through SendAndWait, and WaitFor covers data that arrives apart from the reply.
 */
namespace Movra.Game.Tests.City;

/// <summary>Tests the wall and its traps, troops in the refuge, and wounded soldiers.</summary>
public sealed class WallAndRefugeTests() : ServerTest("""
    {
        "user_info": {"score": {"D": 100000}},
        "maincity": {"building_list": {"1": {"build_lv": 5}, "2": {"build_lv": 4}}},
        "wall_data": {"traps_list": {"T1": {"sum": 5, "hurt": 3}}},
        "soldier_list": {"S1": {"soldier_id": "S1", "sum": 20, "curnum": 20}},
        "heroView": {"had": {"H1": {"lv": 1}, "H2": {"lv": 1}}}
    }
    """)
{
    [Fact]
    public void Finished_traps_join_the_stock_and_missing_production_data_is_reloaded()
    {
        var (city, properties) = EnterAndGetControllers();
        SendAndWait(onReply => city.TrainTraps(4, "T1", onReply, 0));
        Assert.Equal(4, city.GetTrapdata!.GetInt("traps_list.T1"));

        // Makes the client forget the running production. The next order must then not start, and
        // its callback must not run; instead the 4 traps in production are loaded again.
        properties.UpdatePropertySet(new JsonTree { ["wall_data.train_data"] = null });
        city.TrainTraps(1, "T1", static _ => Assert.Fail("a second production has started"), 0);
        WaitFor(() => city.GetTrapdata?.GetInt("traps_list.T1") == 4);

        // Moves the production into the stock on the client: 5 + 4 = 9 intact, and 12 with the 3
        // damaged ones.
        city.addTreatData();
        Assert.Null(city.GetTrapdata);
        Assert.Equal((9, 12), (city.GetTrapnum("T1"), city.GetAllTrapSum()));

        // For the server the production is still running, so it can be cancelled, and T1 returns
        // to 5 as checked at the end.
        SendAndWait(city.CancelTrainTraps);
        // The last argument 1 builds the traps at once, in contrast to the 0 above.
        SendAndWait(onReply => city.TrainTraps(2, "T2", onReply, 1));
        WaitFor(() => city.GetTrapnum("T2") == 2);
        Assert.Equal(5, city.GetTrapnum("T1"));
    }

    [Fact]
    public void Damaged_traps_are_repaired_or_destroyed()
    {
        var (city, properties) = EnterAndGetControllers();
        // Mode 0 starts a repair that takes time, so the trap is listed under repair_data until it
        // is cancelled.
        SendAndWait(onReply => city.TrapsRepair(0, JsonTree.Create("T1", 1), onReply));
        Assert.Equal(1, properties.GetInt("wall_data.repair_data.traps_list.T1"));
        SendAndWait(city.CancelTrapsRepair);
        Assert.Null(properties.GetSubJsonTree("wall_data.repair_data"));

        // Mode 1 repairs at once: 6 intact and 2 damaged make 8.
        SendAndWait(onReply => city.TrapsRepair(1, JsonTree.Create("T1", 1), onReply));
        Assert.Equal((6, 8), (city.GetTrapnum("T1"), city.GetAllTrapSum()));
        // Asks for 5 damaged traps although 2 are left, so 2 are removed. Deleting 2 intact ones
        // then leaves 4 with none damaged.
        SendAndWait(onReply => city.DelRepairTraps(5, "T1", onReply));
        SendAndWait(onReply => city.DelTraps(2, "T1", onReply));
        Assert.Equal((4, 4), (city.GetTrapnum("T1"), city.GetAllTrapSum()));
        // Loads the wall from the server, to show that the client's subtraction gave the same
        // result.
        SendAndWait(city.WallView);
        Assert.Equal((4, 4), (city.GetTrapnum("T1"), city.GetAllTrapSum()));
    }

    [Fact]
    public void Wall_repairs_need_a_pause_and_heroes_defend_the_wall_in_their_positions()
    {
        var (city, properties) = EnterAndGetControllers();
        SendAndWait(city.WallRepqir);
        var nextRepairTime = properties.GetInt("wall_data.wall_info.repair_time");
        Assert.True(nextRepairTime > TimeMgr.instance.GetTimeStamp());
        // Lets the client believe that the pause is over. The server does not, and its unchanged
        // time must replace the 0.
        properties.SetInt("wall_data.wall_info.repair_time", 0);
        SendAndWait(city.WallRepqir);
        WaitFor(() => properties.GetInt("wall_data.wall_info.repair_time") == nextRepairTime);

        // The heroes are listed in reverse, so the test fails if the order of the list decides and
        // not hero_pos.
        var team =
            JsonTree.Create("a", JsonTree.Create("heroidu", "H1", "hero_pos", 2),
                "b", JsonTree.Create("heroidu", "H2", "hero_pos", 1));
        // This callback takes no argument, so an empty reply stands in to satisfy SendAndWait.
        SendAndWait(onReply => city.SetWallDefHeros(2, 100, team, () => onReply(JsonTree.Empty)));
        Assert.Equal(("H2", "H1"),
            (properties.GetString("wall_data.formation.1"), properties.GetString("wall_data.formation.2")));
    }

    [Fact]
    public void Troops_hide_in_the_refuge_and_come_home()
    {
        var (city, properties) = EnterAndGetControllers();
        SendAndWait(onReply =>
            city.SoldierSetRefuge("1", JsonTree.Create("lord", 0, "soldier", JsonTree.Create("S1", 5)), onReply));
        Assert.Equal(3, properties.GetInt("lord.lordState"));
        // The shelter data is awaited separately, because it need not be there when the reply
        // arrives.
        WaitFor(() => city.shelterData?.GetInt("soldier.S1") == 5);

        SendAndWait(city.ShelterGoHome);
        Assert.Equal(1, properties.GetInt("lord.lordState"));
        WaitFor(() => city.shelterData is null);
    }

    [Fact]
    public void A_hospital_keeps_healed_soldiers_until_they_are_collected()
    {
        var (city, properties) = EnterAndGetControllers();
        Assert.Null(city.SelectHospital());
        var (slot, now) = (city.GetBuildIduById("B17"), TimeMgr.instance.GetTimeStamp());
        // Puts 10 wounded soldiers into treatment on the client alone; the server is not involved
        // in the rest of this test.
        properties.UpdatePropertySet(new JsonTree { ["soldier_list.S1.cnum"] = 10, ["soldier_list.S1.hurt"] = 10 });
        Assert.True(city.HospitalHurtSoldier());
        Assert.Equal(36, city.GetTotalTreatTime(), 0.01f);

        var helpPath = "group.help_list." + properties.GetString("lord.uidk");
        // A request for help by the alliance, tied to the hospital's slot, which has to disappear
        // together with the treatment.
        properties.SetSubJsonTreeList(helpPath, [JsonTree.Create("type", 4, "idu", slot)]);
        // An end in the future keeps the treatment running and the request for help listed.
        city.UpdateSoldierInTreatmentData(now + 100, slot);
        Assert.Equal(slot, city.GetSoldierIntreatmentInfo()!.GetString("idu"));
        Assert.Single(properties.GetSubJsonTreeList(helpPath));
        // An end in the past finishes it: the request is gone, no treatment is reported, and the
        // hospital is now offered for collecting.
        city.UpdateSoldierInTreatmentData(now - 100, slot);
        Assert.Empty(properties.GetSubJsonTreeList(helpPath));
        Assert.Null(city.GetSoldierIntreatmentInfo());
        Assert.True(city.SelectHospital()!.ContainsKey(slot));
    }

    private (ZubCityController City, PropController Properties) EnterAndGetControllers()
    {
        var player = EnterGame();
        return (player.GetZubCityController(), player.GetPropController());
    }

    /// <summary>
    /// Ignores the content of the reply, so a refused request also ends the wait; the assertions
    /// that follow must notice it.
    /// </summary>
    private void SendAndWait(Action<UIEventCallback> request)
    {
        var hasReply = false;
        request(_ => hasReply = true);
        WaitFor(() => hasReply);
    }
}
