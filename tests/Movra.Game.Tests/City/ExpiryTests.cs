/*
 * Starts timed activities, moves the time to their ends and checks that the client shows what the
 * server holds. StartEverything sets up a construction, a training, research, healing, traps, a
 * shield, a refuge, a fire and a march. WaitForAllEnds then jumps from one end time in the
 * server's agenda to the next and calls a check after each. The client's clock (Host.Clock) and
 * the server's (Clock) are separate, so a test moves both to keep them in step, or one to set them
 * apart. The remaining tests start single activities and add lost replies, errors or early
 * requests.
 */
using System.Diagnostics;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>
/// Checks that the city, the map and open pages update by themselves when constructions, buffs or marches end.
/// </summary>
public sealed class ExpiryTests() : SyncTest("""
    {"user_info":{"vip_lv":3,"score":{"D":9000000,"W":900000000,"R":900000000,"S":900000000,"I":900000000,"G":900000000}},
     "heroView":{"had":{"H1":{"lv":1}}},"techView":{"tech":{"BUILDERS":10}},
     "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":11},"41":{"build_lv":12},"61":{"build_lv":5},
       "20":{"build_id":"B19","build_lv":10},"62":{"build_id":"B17","build_lv":5}}},
     "alchemy_data":{"2":{"id":"ESSENCE2"}},"wall_data":{"traps_list":{"T1":{"sum":5,"hurt":3}}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":500,"curnum":480,"hurt":20}},"bagView":{"item_list":{"SHIELD_8":1}}}
    """, Midnight)
{
    /// <summary>
    /// Midnight UTC in Unix seconds: 19676 days of 86400 seconds. The test's clock starts here, and
    /// GetNextEndTime measures its four days from it.
    /// </summary>
    private const long Midnight = 1_700_006_400;

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private static MainActorController Lord => GlobalManager.main_actor!.GetMainActorController();

    /// <summary>
    /// The pages that show constructions, buffs and other timed activities, each with the call that opens it.
    /// </summary>
    private static readonly Dictionary<string, Action> s_pages = new()
    {
        ["CityDefenseWallUI"] = static () => UICityDefenseWall.Show("2"),
        ["CastleWallRepairUI"] = static () => UICastleWallRepair.Show("2"),
        ["TrapWorkShop1UI"] = static () => UITrapWorkShop1.Show("B2", "11"),
        ["TrapRepairUI"] = static () => UITrapRepair.Show("B2", 11),
        ["CastleBuildingIncreaseUI"] = static () => UICastleBuildingIncrease.Show(-1),
        ["CastleBuildingMilitaryInfoUI"] = static () => UICastleBuildingMilitaryInfo.Show("1"),
        ["TroopDetailUI"] = UITroopDetail.Show,
        ["MarchInfoUI"] = UIMarchInfo.ShowUI,
        ["LordInfoUI"] = UILordInfo.Show,
        ["TrainingSoldierUI"] = static () => UITrainingSoldier.Show("41"),
        ["RankUI"] = static () => UIRank.Show("Local", "1"),
        ["InstituteTechUI"] = static () => UIInstituteTech.Show("20", ""),
    };

    /// <summary>
    /// End of the upgrade of building 2, set by StartEverything. WaitForAllEnds reads it, so
    /// StartEverything has to run first.
    /// </summary>
    private long _constructionEnd;

    /// <summary>
    /// Takes its test cases from the keys of s_pages, so a page added there is tested without
    /// further changes.
    /// </summary>
    public static TheoryData<string> Pages => [.. s_pages.Keys];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Everything_that_has_ended_disappears_from_the_screens(bool onMap)
    {
        StartEverything();
        if (onMap)
            OpenMap();
        WaitForAllEndsAndCompare(onMap);

        // The first round has used up the end times on the agenda. The capture and the war supply
        // new ones for a second round.
        CaptureLordDuringWar();
        WaitForAllEndsAndCompare(onMap);
        Assert.Equal(1, Store.GetInt("lord.lordState"));

        void WaitForAllEndsAndCompare(bool onMap)
        {
            // Compares before anything has ended, so that a difference from the setup isn't blamed
            // on the first end.
            CompareClientAndServer("the beginning");
            WaitUntilScreensMatch(onMap);
            WaitForAllEnds(endTime =>
            {
                CompareClientAndServer($"after {endTime - Midnight} seconds");
                WaitUntilScreensMatch(onMap);
            });
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_ends_while_the_connection_is_down_is_reported_after_the_reconnect(bool onMap)
    {
        StartEverything();
        if (onMap)
            OpenMap();
        CaptureLordDuringWar();
        WaitForPushes();
        InTransaction(static tx => tx.Services.Sockets.CloseAll());
        // Waits for the end of the connection without running frames, so that the client can't reconnect yet.
        Assert.True(SpinWait.SpinUntil(() => !IsConnected(), 5000));
        // Moves the server's clock alone and runs no frames, so the client can learn of these ends
        // only after its reconnect. With ends at 600 and 900 seconds, the clock advances by 600
        // and then by 300. The loop stops when GetNextEndTime returns 0, which requires that fired
        // entries leave the agenda.
        while (GetNextEndTime() is > 0 and var endTime)
        {
            Clock.Advance(endTime - Now);
            Clock.FireIfDue();
        }
        WaitFor(IsConnected);
        CompareClientAndServer("back");
        WaitUntilScreensMatch(onMap);

        // Asks the server, not the client, whether player 1 has a socket.
        bool IsConnected() => InTransaction(static tx => tx.Services.Sockets.IsConnected(1));
    }

    [Theory]
    [MemberData(nameof(Pages))]
    public void An_open_page_updates_to_show_the_same_as_a_reopened_page(string page)
    {
        StartEverything();
        Open();
        // Runs 1.5 seconds of frames after each end, so that the open page can react to one end
        // before the next comes.
        WaitForAllEnds(_ =>
        {
            WaitForPushes();
            Host.Run(1.5f);
        });
        var textsBefore = UIMgr.instance.IsUIActive(page) ? GetLabelTexts() : null;
        UIMgr.instance.CloseUI(page);
        // The reopened page is built anew and supplies the expected texts. Those of the page that
        // stayed open are the actual ones.
        Open();
        // Skips the comparison if the page closed itself when its activity ended.
        if (textsBefore != null)
            Assert.Equal(GetLabelTexts(), textsBefore);

        void Open()
        {
            s_pages[page]();
            WaitFor(() => UIMgr.instance.IsUIActive(page) && !GlobalManager.requestMgr.isBusy);
            Host.Run(4);
        }

        // Leaves out labels on inactive objects, whose texts the player can't see.
        List<string> GetLabelTexts() =>
            [.. UIMgr.instance.GetUI(page)!.GetComponentsInChildren<Label>(includeInactive: false)
                .Select(static label => label.Text)];
    }

    [Fact]
    public void A_building_is_finished_although_the_reply_is_lost()
    {
        StartAndWait(onReply => City.UpgradeBuilding("B2", "2", 0, onReply));
        // The server carries out the request, but the client doesn't hear of it.
        Faults.AddHttpFault("BuildingAction.freeBuild", new Fault.LostReply(), 3);
        Clock.Advance(City.GetBuildQueueData("2")!.GetInt("time") - Now);
        WaitFor(() => UIMgr.instance.IsUIActive("AutoHiddenMessageUI") && !GlobalManager.requestMgr.isBusy);
        // The saved city has building 2 at level 11, so 12 shows that the client has caught up in
        // spite of the failed request.
        WaitFor(() => City.GetBuildLvByIdu("2") == 12);
    }

    [Fact]
    public void Research_that_ends_by_itself_never_shows_a_connection_error()
    {
        const string finishAction = "BuildingAction.freeTech";
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        StartAndWait(onReply => City.StudyTech(3, "SCHOLARS", "20", onReply));
        Host.Run(1);
        Faults.AddHttpFault(finishAction, new Fault.Closed(), 3);
        // Skips to 3 seconds before the end of the research, and lets the client's countdown run out by itself.
        var secondsToSkip = City.GetBuildByIdu("20")!.GetInt("end_time") - Now - 3;
        // Skips both clocks by the same amount, so that they stay in step. With 1000 seconds left,
        // they skip 997, and the 5 seconds run below cover the last 3.
        Host.Clock.Skip(secondsToSkip);
        Clock.Advance(secondsToSkip);
        Host.Run(5, 0.1f);
        // Proves that the request has failed. Without this, the check for the dialog would also
        // pass if no request had been sent.
        WaitFor(() => Logged.Exists(static line => line.Text.StartsWith("zub network error " + finishAction)));
        Host.Run(0.2f);
        Assert.False(UIMgr.instance.IsUIActive("CommonTipUI"));
    }

    [Fact]
    public void A_building_gains_both_levels_if_its_second_upgrade_starts_before_the_first_is_confirmed()
    {
        StartAndWait(onReply => City.UpgradeBuilding("B17", "62", 0, onReply));
        // Refuses the client's request to finish the first upgrade, so that the second one starts
        // while the first is unconfirmed.
        Faults.AddHttpFault("BuildingAction.freeBuild", new Fault.ErrorCode("Maincity_86"));
        Clock.Advance(City.GetBuildQueueData("62")!.GetInt("time") - Now);
        WaitFor(() => UIMgr.instance.IsUIActive("AutoHiddenMessageUI") && !GlobalManager.requestMgr.isBusy);
        StartAndWait(onReply => City.BuildingDiamondBuild("62", 0, onReply));
        // Advances the clock until the client would repeat its failed request to finish the first construction.
        Clock.Advance(31);
        Host.Run(1);
        CompareClientAndServer("the next level");
    }

    [Fact]
    public void A_speed_up_for_a_construction_that_has_just_ended_adds_no_level()
    {
        StartAndWait(onReply => City.UpgradeBuilding("B17", "62", 0, onReply));
        Clock.Advance(City.GetBuildQueueData("62")!.GetInt("time") - Now);
        // The saved level is 5. At 6, the upgrade is over on the client too, so the speed-up below
        // refers to a construction that no longer exists.
        WaitFor(() => City.GetBuildLvByIdu("62") == 6);
        City.AccelBuildingUpgrade("SPDB1", 1, "62", (int)enItemType.BUILD_SPEED_UP, null);
        CompareClientAndServer("the refusal");
    }

    [Fact]
    public void The_next_construction_may_start_before_the_client_has_noticed_the_end_of_the_last()
    {
        StartAndWait(onReply => City.UpgradeBuilding("B17", "62", 0, onReply));
        Clock.Advance(City.GetBuildQueueData("62")!.GetInt("time") - Now);
        // Follows the jump of the clock directly, without waiting for building 62 to reach its new
        // level on the client.
        StartAndWait(onReply => City.UpgradeBuilding("B2", "2", 0, onReply));
        Host.Run(1);
        CompareClientAndServer("the next building");
    }

    private void OpenMap()
    {
        UIWorldMap.Show(null);
        // The map is ready when its grid has data and the clouds that cover it while it loads are
        // gone.
        WaitFor(() => UIMain.inWorld && World.mapGridList.Count > 0 && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
    }

    /// <summary>
    /// Changes the server's data directly, so PushState has to tell the client about the prisoner.
    /// The end time of 600 seconds from now puts a new end on the agenda, and the war may add one
    /// to the count of buffs in GetExpectedState.
    /// </summary>
    private void CaptureLordDuringWar() => InTransaction(static tx =>
    {
        var player = tx.GetPlayer(1);
        new Prison(tx.GetPlayer(Lords.FirstNpcId)).Imprison(player);
        var prisoner = new Prisoner(player);
        (prisoner.Record["status"], prisoner.Record["eTime"]) = ((int)Shell.Pb3.JailState.Kill, tx.Now + 600);
        prisoner.PushState();
        player.MakeWar();
    });

    /// <summary>
    /// Sends the requests one by one and waits for each reply, so that none runs into another that
    /// is still pending. The amounts fit the city saved above: it has 20 hurt soldiers to heal, one
    /// shield to use and 480 soldiers for the refuge and the march.
    /// </summary>
    private void StartEverything()
    {
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        StartAndWait(onReply => City.UpgradeBuilding("B2", "2", 0, onReply));
        // Read after the reply, because the queue has no entry for this building until the upgrade
        // has started.
        _constructionEnd = City.GetBuildQueueData("2")!.GetInt("time");
        StartAndWait(onReply =>
            City.TrainSoldierBuilding("S1", "41", 100, 1200, ZubCityController.TrainSoldierType.Normal, onReply));
        StartAndWait(onReply => City.StudyTech(3, "SCHOLARS", "20", onReply));
        StartAndWait(onReply =>
            Player.Need<ZubHospitalController>().TreatHurtSoldier(0, "62", JsonTree.Create("S1", 20), onReply, true));
        StartAndWait(onReply => City.TrainTraps(4, "T1", onReply, 0));
        StartAndWait(onReply => City.TrapsRepair(0, JsonTree.Create("T1", 1), onReply));
        StartAndWait(onReply => City.UseMainCityBuff("SHIELD_8", onReply));
        StartAndWait(onReply =>
            City.SoldierSetRefuge("1", JsonTree.Create("lord", 3, "soldier", JsonTree.Create("S1", 50)), onReply));
        InTransaction(static tx =>
        {
            var (player, castlePosition) = (tx.GetPlayer(1), tx.GetPlayer(1).Place);
            new Wall(player).SetOnFire();
            var resourceCell = tx.Cells.In(Area.Around(castlePosition.Kingdom, castlePosition.X, castlePosition.Y))
                .First(cell => cell.Kind == CellKind.Resource);
            tx.Marches.Send(player, MarchType.Gather, resourceCell.Place, new Army([("S1", 10)], ["H1"]));
        });
        // The fire was set on the server alone, so the client has to ask for the wall's data.
        StartAndWait(City.WallView);
    }

    /// <summary>
    /// Calls the check once for each round of the loop, after the clocks have reached the end time
    /// and the due entries have fired.
    /// </summary>
    private void WaitForAllEnds(Action<long> check)
    {
        while (GetNextEndTime() is > 0 and var endTime)
        {
            // Waits for all pending replies, because a late one would set the client's clock back. Socket messages
            // arrive in order, so the reply to this request comes after all earlier messages.
            World.ReqMarchQueueData();
            WaitFor(static () => !World.isQueueAwaited && WebService.Current.PendingCount == 0);
            // Advances client and server to the next end time, as if the computer had been asleep until then.
            Host.Clock.Skip(endTime - Now);
            Clock.Advance(endTime - Now);
            Clock.FireIfDue();
            // Waits until the client has finished the construction. The client may ask the server too early and have to
            // repeat the request, because only the client's clock runs on by itself.
            if (endTime >= _constructionEnd)
                WaitFor(() => City.GetBuildLvByIdu("2") == 12);
            check(endTime);
        }
    }

    /// <summary>
    /// Fails unless the screens show the server's data after at most 20 seconds. The map may lag behind, because socket
    /// messages update it.
    /// </summary>
    private void WaitUntilScreensMatch(bool onMap)
    {
        const int MaxWaitSeconds = 20;
        var watch = Stopwatch.StartNew();
        // The time limit ends the wait without an error, so that the comparison below fails
        // instead and reports both states.
        WaitFor(() => watch.Elapsed.TotalSeconds > MaxWaitSeconds || GetExpected() == GetShownState(onMap));
        Assert.Equal(GetExpected(), GetShownState(onMap));

        (bool, int, bool, bool) GetExpected() => InTransaction(tx => GetExpectedState(tx.GetPlayer(1), onMap));
    }

    /// <summary>
    /// Builds the state from the server's objects, with its parts in the same order as in
    /// GetShownState, because the two are compared as tuples. Two active buffs and a war bonus
    /// count as 3. Shield and fire are expected on the map alone, so both are false in the city.
    /// </summary>
    private static (bool IsCaught, int BuffCount, bool IsProtected, bool IsBurning) GetExpectedState(
        Movra.Server.Player player, bool onMap) =>
            (new Prisoner(player).Stage != Shell.Pb3.JailState.Null,
                new CityBuffs(player).ActiveBuffs.Count + (new WarFever(player).Bonus > 0 ? 1 : 0),
                onMap && new Protection(player).IsOn, onMap && new Wall(player).View.Int("wall_info.fire_type") > 0);

    private static (bool IsCaught, int BuffCount, bool IsProtected, bool IsBurning) GetShownState(bool onMap)
    {
        // Without the map there is no castle object. The comparisons with true below then give
        // false, as GetExpectedState does in the city.
        var (mainScreen, castle) = (UIMgr.instance.GetUI("UIMainUI")!, onMap ? FindCastle() : null);
        var buffButton = (onMap ? UIMgr.instance.GetUI(UIWorldMap.Screen)! : mainScreen).Need("INCREASE");
        // A hidden number counts as 0, because its label may still hold an old text.
        return (mainScreen.Need("LordPrisonBg").ActiveSelf,
            buffButton.Need("numPoint").ActiveSelf ? int.Parse(buffButton.Need("PointValue").Need<Label>().Text) : 0,
            castle?.Need("protect").ActiveSelf == true, castle?.Need("Fire").ActiveSelf == true);

        static SceneObject FindCastle() => UIMgr.instance.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller
            .ItemAt(Lord.x, Lord.y)!.Object;
    }

    /// <summary>
    /// Returns the time at which the next activity or march ends, or 0 if none is left. Ignores everything that ends
    /// more than four days after the start of the test, such as events.
    /// </summary>
    private long GetNextEndTime() => InTransaction(static tx => tx.Sql.Value<long?>(
        "SELECT MIN(time) FROM agenda WHERE (kind = 'EndWhatIsOver' AND key = '1' OR kind = 'EndLeg') AND time < @0",
        Midnight + 4 * 86400) ?? 0);

    /// <summary>
    /// Waits for the reply and for the end of pending requests. The callback ignores its argument,
    /// so a caller has to check the outcome itself.
    /// </summary>
    private void StartAndWait(Action<UIEventCallback> request)
    {
        var isDone = false;
        request(_ => isDone = true);
        WaitFor(() => isDone && !GlobalManager.requestMgr.isBusy);
    }
}
