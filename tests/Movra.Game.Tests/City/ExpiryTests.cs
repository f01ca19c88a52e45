using System.Diagnostics;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>Who only looks on sees whatever ends by itself, on the city and on the map.</summary>
public sealed class ExpiryTests() : SyncTest("""
    {"user_info":{"vip_lv":3,"score":{"D":9000000,"W":900000000,"R":900000000,"S":900000000,"I":900000000,"G":900000000}},
     "heroView":{"had":{"H1":{"lv":1}}},"techView":{"tech":{"BUILDERS":10}},
     "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":11},"41":{"build_lv":12},"61":{"build_lv":5},
       "20":{"build_id":"B19","build_lv":10},"62":{"build_id":"B17","build_lv":5}}},
     "alchemy_data":{"2":{"id":"ESSENCE2"}},"wall_data":{"traps_list":{"T1":{"sum":5,"hurt":3}}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":500,"curnum":480,"hurt":20}},"bagView":{"item_list":{"SHIELD_8":1}}}
    """, Midnight)
{
    private const long Midnight = 1_700_006_400;

    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private static MainActorController Lord => GlobalManager.main_actor!.GetMainActorController();

    /// <summary>Pages whose figures change while others work, and how they are opened.</summary>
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

    private long _built;

    public static TheoryData<string> Pages => [.. s_pages.Keys];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_that_is_over_is_still_shown(bool onMap)
    {
        BeginEverything();
        if (onMap)
            OpenMap();
        LetAllEnd(onMap);

        LoseLordInWar();
        LetAllEnd(onMap);
        Assert.Equal(1, Store.GetInt("lord.lordState"));

        void LetAllEnd(bool onMap)
        {
            Compare("the beginning");
            WaitForAgreement(onMap);
            WaitForAllEnds(end =>
            {
                Compare($"after {end - Midnight} seconds");
                WaitForAgreement(onMap);
            });
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_ends_while_the_line_is_down_is_told_once_it_is_back(bool onMap)
    {
        BeginEverything();
        if (onMap)
            OpenMap();
        LoseLordInWar();
        HearPushes();
        InTransaction(static tx => tx.Services.Sockets.CloseAll());
        // Without a frame the client can't connect again.
        Assert.True(SpinWait.SpinUntil(() => !IsConnected(), 5000));
        while (NextEnd() is > 0 and var end)
        {
            Clock.Advance(end - Now);
            Clock.RingIfDue();
        }
        WaitFor(IsConnected);
        Compare("back");
        WaitForAgreement(onMap);

        bool IsConnected() => InTransaction(static tx => tx.Services.Sockets.IsConnected(1));
    }

    [Theory]
    [MemberData(nameof(Pages))]
    public void An_open_page_needs_not_be_opened_anew(string page)
    {
        BeginEverything();
        Open();
        WaitForAllEnds(_ =>
        {
            HearPushes();
            Host.Run(1.5f);
        });
        var seen = UIMgr.instance.IsUIActive(page) ? Texts() : null;
        UIMgr.instance.CloseUI(page);
        Open();
        // One that is about work may close with its end.
        if (seen != null)
            Assert.Equal(Texts(), seen);

        void Open()
        {
            s_pages[page]();
            WaitFor(() => UIMgr.instance.IsUIActive(page) && !GlobalManager.requestMgr.isBusy);
            Host.Run(4);
        }

        List<string> Texts() =>
            [.. UIMgr.instance.GetUI(page)!.GetComponentsInChildren<Label>(includeInactive: false)
                .Select(static label => label.Text)];
    }

    [Fact]
    public void A_building_whose_end_was_not_answered_is_there_all_the_same()
    {
        Begin(done => City.UpgradeBuilding("B2", "2", 0, done));
        Faults.Http("BuildingAction.freeBuild", new Fault.LostReply(), 3);
        Clock.Advance(City.GetBuildQueueData("2")!.GetInt("time") - Now);
        WaitFor(() => UIMgr.instance.IsUIActive("AutoHiddenMessageUI") && !GlobalManager.requestMgr.isBusy);
        WaitFor(() => City.GetBuildLvByIdu("2") == 12);
    }

    [Fact]
    public void A_study_that_ends_by_itself_puts_no_notice_of_the_line_before_the_player()
    {
        const string end = "BuildingAction.freeTech";
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        Begin(done => City.StudyTech(3, "SCHOLARS", "20", done));
        Host.Run(1);
        Faults.Http(end, new Fault.Closed(), 3);
        // Its countdown has to run out by itself.
        var left = City.GetBuildByIdu("20")!.GetInt("end_time") - Now - 3;
        Host.Clock.Skip(left);
        Clock.Advance(left);
        Host.Run(5, 0.1f);
        WaitFor(() => Logged.Exists(static line => line.Text.StartsWith("zub network error " + end)));
        Host.Run(0.2f);
        Assert.False(UIMgr.instance.IsUIActive("CommonTipUI"));
    }

    [Fact]
    public void A_building_that_rises_again_before_its_end_was_answered_keeps_both_levels()
    {
        Begin(done => City.UpgradeBuilding("B17", "62", 0, done));
        Faults.Http("BuildingAction.freeBuild", new Fault.ErrorCode("Maincity_86"));
        Clock.Advance(City.GetBuildQueueData("62")!.GetInt("time") - Now);
        WaitFor(() => UIMgr.instance.IsUIActive("AutoHiddenMessageUI") && !GlobalManager.requestMgr.isBusy);
        Begin(done => City.BuildingDiamondBuild("62", 0, done));
        // The client would ask for the end once more.
        Clock.Advance(31);
        Host.Run(1);
        Compare("the next level");
    }

    [Fact]
    public void The_next_work_in_a_queue_may_begin_before_the_end_of_the_last_is_seen()
    {
        Begin(done => City.UpgradeBuilding("B17", "62", 0, done));
        Clock.Advance(City.GetBuildQueueData("62")!.GetInt("time") - Now);
        Begin(done => City.UpgradeBuilding("B2", "2", 0, done));
        Host.Run(1);
        Compare("the next building");
    }

    private void OpenMap()
    {
        UIWorldMap.Show(null);
        WaitFor(() => UIMain.inWorld && World.mapGridList.Count > 0 && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
    }

    private void LoseLordInWar() => InTransaction(static tx =>
    {
        var me = tx.PlayerOf(1);
        new Prison(tx.PlayerOf(Lords.FirstNpcId)).Take(me);
        var held = new Prisoner(me);
        (held.Record["status"], held.Record["eTime"]) = ((int)Shell.Pb3.JailState.Kill, tx.Now + 600);
        held.TellFate();
        me.MakeWar();
    });

    private void BeginEverything()
    {
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true });
        Begin(done => City.UpgradeBuilding("B2", "2", 0, done));
        _built = City.GetBuildQueueData("2")!.GetInt("time");
        Begin(done =>
            City.TrainSoldierBuilding("S1", "41", 100, 1200, ZubCityController.TrainSoldierType.Normal, done));
        Begin(done => City.StudyTech(3, "SCHOLARS", "20", done));
        Begin(done =>
            Player.Need<ZubHospitalController>().TreatHurtSoldier(0, "62", JsonTree.Create("S1", 20), done, true));
        Begin(done => City.TrainTraps(4, "T1", done, 0));
        Begin(done => City.TrapsRepair(0, JsonTree.Create("T1", 1), done));
        Begin(done => City.UseMainCityBuff("SHIELD_8", done));
        Begin(done =>
            City.SoldierSetRefuge("1", JsonTree.Create("lord", 3, "soldier", JsonTree.Create("S1", 50)), done));
        InTransaction(static tx =>
        {
            var (me, place) = (tx.PlayerOf(1), tx.PlayerOf(1).Place);
            new Wall(me).SetOnFire();
            var mine = tx.Cells.In(Area.Around(place.Kingdom, place.X, place.Y))
                .First(cell => cell.Kind == CellKind.Resource);
            tx.Marches.Send(me, MarchType.Gather, mine.Place, new Army([("S1", 10)], ["H1"]));
        });
        Begin(City.WallView);
    }

    private void WaitForAllEnds(Action<long> look)
    {
        while (NextEnd() is > 0 and var end)
        {
            // An answer from before would set the client's clock back. The socket's come in order.
            World.ReqMarchQueueData();
            WaitFor(static () => !World.isQueueAwaited && WebService.Current.PendingCount == 0);
            // As when the machine has slept until then.
            Host.Clock.Skip(end - Now);
            Clock.Advance(end - Now);
            Clock.RingIfDue();
            // The client's clock runs on while the server's stands: one that asked too soon has to ask again.
            if (end >= _built)
                WaitFor(() => City.GetBuildLvByIdu("2") == 12);
            look(end);
        }
    }

    /// <summary>What the map shows comes by the socket, in its own time.</summary>
    private void WaitForAgreement(bool onMap)
    {
        const int LongestWait = 20;
        var watch = Stopwatch.StartNew();
        WaitFor(() => watch.Elapsed.TotalSeconds > LongestWait || Look() == Seen(onMap));
        Assert.Equal(Look(), Seen(onMap));

        (bool, int, bool, bool) Look() => InTransaction(tx => Granted(tx.PlayerOf(1), onMap));
    }

    private static (bool IsCaught, int Buffs, bool IsProtected, bool Burns) Granted(Movra.Server.Player me,
        bool onMap) =>
            (new Prisoner(me).Stage != Shell.Pb3.JailState.Null,
                new CityBuffs(me).Running.Count + (new WarFever(me).Bonus > 0 ? 1 : 0),
                onMap && new Protection(me).IsOn, onMap && new Wall(me).View.Int("wall_info.fire_type") > 0);

    private static (bool IsCaught, int Buffs, bool IsProtected, bool Burns) Seen(bool onMap)
    {
        var (main, castle) = (UIMgr.instance.GetUI("UIMainUI")!, onMap ? Castle() : null);
        var buffs = (onMap ? UIMgr.instance.GetUI(UIWorldMap.Screen)! : main).Need("INCREASE");
        return (main.Need("LordPrisonBg").ActiveSelf,
            buffs.Need("numPoint").ActiveSelf ? int.Parse(buffs.Need("PointValue").Need<Label>().Text) : 0,
            castle?.Need("protect").ActiveSelf == true, castle?.Need("Fire").ActiveSelf == true);

        static SceneObject Castle() => UIMgr.instance.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller
            .ItemAt(Lord.x, Lord.y)!.Object;
    }

    /// <summary>0 once all works are over; events end days after them.</summary>
    private long NextEnd() => InTransaction(static tx => tx.Sql.Value<long?>(
        "SELECT MIN(time) FROM agenda WHERE (kind = 'EndWhatIsOver' AND key = '1' OR kind = 'EndLeg') AND time < @0",
        Midnight + 4 * 86400) ?? 0);

    private void Begin(Action<UIEventCallback> action)
    {
        var isDone = false;
        action(_ => isDone = true);
        WaitFor(() => isDone && !GlobalManager.requestMgr.isBusy);
    }
}
