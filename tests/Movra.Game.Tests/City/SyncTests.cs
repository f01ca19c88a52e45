using Movra.Engine.Widgets;
using static Movra.Game.ZubCityController;

namespace Movra.Game.Tests.City;

/// <summary>
/// The client keeps many counts by itself. After each thing that a player can do they have to be the server's.
/// </summary>
public sealed class SyncTests() : SyncTest("""
    {"user_info":{"vip_lv":3,"score":{"D":9000000,"W":900000000,"R":900000000,"S":900000000,"I":900000000,"G":900000000}},
     "group":{"gid":"1","status":8},"genius":{"G1":2},"genius_page":{"used_point":2},"heroView":{"had":{"H1":{"lv":1}}},
     "lord":{"lv":60,"exp":900000000,"lordState":5,"jail":{"uid":"9","status":2,"eTime":1700009000},
       "hallows":{"list":{"HALLOWS_3":{"on":1,"u_t":0}}}},
     "maincity":{"building_list":{"1":{"build_lv":41},"2":{"build_lv":12},"41":{"build_lv":12},"61":{"build_lv":39},"63":{"build_lv":12},
       "20":{"build_id":"B19","build_lv":20}}},
     "techView":{"tech":{"BUILDERS":10,"BTCM5":1,"BTCM6":1}},"alchemy_data":{"2":{"id":"ESSENCE2"}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":500,"curnum":480,"hurt":20}},
     "bagView":{"item_list":{"SPD2":2,"SPD3":2,"SPDT1":2,"SPDT3":1,"SPDW1":9,"SPDP1":9,"STONE1":11,"CSL1_1":9,"PW1":3,"WATER1":1,
       "WALLHP1":1,"SR1":1,"POISON":1,"MAGIC_CRYSTAL":5,"ARMYATK_24":1}}}
    """)
{
    private const string Castle = "1", Wall = "2", Institute = "20", Barracks = "41", Farm = "61", Plot = "64";

    private static readonly UIEventCallback s_heard = static _ => { };

    private TreasureController Crystals => Player.Need<TreasureController>();

    private (string What, Action Do)[] Steps =>
    [
        ("offer a ransom", () => City.PrisonReward(500, s_heard)),
        ("take poison", () => City.PrisonPoison(s_heard)),
        ("be reborn", () => After(Store.GetInt("lord.jail.eTime"), () => City.LordRebirth(0, s_heard))),
        ("rename", () => City.ChangeLordName("Aldous", null)),
        ("buy a nickname", () => City.ChangeLordNickName("the Bold", null)),
        ("drop it", () => City.ChangeLordNickName("", null)),
        ("change sex", () => City.SetSex(1, null)),
        ("choose a flag", () => City.ReqSetPersonCountryCode("NO", "", null)),
        ("drink stamina", () => City.AddLordStamina("PW1", 0, 2, false, s_heard)),
        ("reset talents", () => Confirm("SR1", "")),
        ("reset talents for diamonds", () => Confirm("SR1", "")),

        ("buy items", () => Items.BuyItems("SPD4", 2, s_heard, default)),
        ("use packages", () => Items.UseItems("RES_W1", 2, null)),
        ("use energy", () => Items.EnergyLimitTip("EN1", 10, 2, null, true)),
        ("use experience", () => Items.UseItems("LEXP1", 1, null)),
        ("use holy water", () => Items.UseItems("WATER1", 1, null)),
        ("open packs", () => Items.Openbag(2, "RANDOM_PACK", s_heard)),
        ("open gear", () => Items.Openbag(1, "EQUIP_PACK", s_heard)),
        ("open stones", () => Items.UseStone("STONE1")),
        ("reload the bag", () => Items.GetBagView(null)),
        ("add VIP points", () => Items.AddVipPoint(2, "VIPS1", 0, false, s_heard)),
        ("take a login reward", () => Items.GetLoginInsReward("1", null)),
        ("start a buff", () => Items.bagUseItem("ARMYATK_24", 0, null)),
        ("buy a buff in its place", () => City.UseMainCityBuff("ARMYDEF_24", null)),
        ("set a crystal", () => Crystals.CrystalSet("CSL1_1", null)),
        ("compose crystals", () => Crystals.CrystalCompose(8, "CSL1_1", null)),
        ("swap the crystal", () => Crystals.CrystalSet("CSL1_2", null)),
        ("take it out", () => Crystals.CrystalUnSet("CSL1_2", null)),
        ("make diamonds", () => Items.CombineDiamond("1", s_heard)),
        ("fetch them", () => After(City.CombineDiamond!.GetInt("end_time"), () => Items.GetCombineDiamond(s_heard))),

        ("collect", () => City.GetBuildingResource([61, 62], null, null)),
        ("build with a buff", () => City.AddBuilding("B4", Plot, 0, null)),
        ("let it finish",
            () => After(City.BuildingQueue!.GetInt("time"), () => WaitFor(() => City.GetBuildLvByIdu(Plot) == 1))),
        ("raise at once", () => City.BuildingDiamondBuild(Plot, 0, null)),
        ("tear down", () => City.RemoveBuilding("B4", Plot, null)),
        ("build at once", () => City.SpeedUpgradeBuilding("B4", Plot, 1, null)),
        ("raise the barracks", () => City.UpgradeBuilding("B7", Barracks, 0, null)),
        ("hire builders", () => City.BuySecondQueue("BUILD_HIRE", 2, 2, null)),
        ("raise the wall", () => City.UpgradeBuilding("B2", Wall, 0, null)),
        ("speed up with the hallow", () => City.AccelBuildingUpgrade("SPD3", 2, Wall, 15, null)),
        ("speed up, buying one", () => City.AccelBuildingUpgrade("SPD2", 3, Wall, 15, null)),
        ("be helped", () => Helped(Wall, "1")),

        // Barracks and wall go on working while they are raised.
        ("train", () => City.TrainSoldierBuilding("S1", Barracks, 100, 1200, TrainSoldierType.Normal, null)),
        ("speed the training up", () => City.AccelTrainSoldier("SPD1", 1, Barracks, 13, null)),
        ("pay for its end", () => City.TrainSoldierBuildingEnd(1, Barracks, null)),
        ("train for diamonds",
            () => City.TrainSoldierBuilding("S1", Barracks, 5, 0, TrainSoldierType.UseDiamond, null)),
        ("train with items",
            () => City.TrainSoldierBuilding("S1", Barracks, 30, 0, TrainSoldierType.UseTrainItem, null)),
        ("promote", () => City.UpgradeSoldier(0, "S1", "S6", 100, Barracks, null)),
        ("speed the promotion up", () => City.AccelUpgradeSoldier("SPDT1", 1, Barracks, 13, null)),
        ("pay for its end too", () => City.FinishSoldierUp(Barracks, 1, null)),
        ("promote at once", () => City.UpgradeSoldier(1, "S1", "S6", 5, Barracks, null)),
        ("dismiss", () => City.DeleteSoldier("S6", 3, 0, s_heard)),
        ("dismiss wounded", () => City.DeleteSoldier("S1", 3, 1, _ => City.GetUserSoldider(null))),
        ("choose a formation", () => City.ReqSoldierFormation(2, null)),
        ("hide", () =>
            City.SoldierSetRefuge("1", JsonTree.Create("lord", 3, "soldier", JsonTree.Create("S1", 50)), null)),
        ("come home", () => City.ShelterGoHome(null)),
        ("repair the wall", () => City.WallRepqir(null)),
        ("speed the repair up", () => City.AccelWallRepair("SPDW1", 1, Wall, 150, null)),
        ("pay for the barracks' end", () => City.BuildingDiamondBuild(Barracks, 0, null)),
        ("finish the wall for nothing", () =>
            After(City.GetBuildQueueData(Wall)!.GetInt("time") - 60,
                () => City.FreeBuildBuilding(Wall, 12, 0, _ => City.UpdateWallData()))),

        ("guard the wall",
            () => City.SetWallDefHeros(2, 100, JsonTree.Create("a", JsonTree.Create("heroidu", "H1", "hero_pos", 2)),
                () => { })),
        ("make the first traps", () => City.TrainTraps(40, "T1", null, 0)),
        ("speed them up",
            () => Items.UseSpeedItems("SPDP1", 1, 2, "train", "",
                reply => City.SetTrainDataEndTime(reply.GetInt("extra.endTime")), 151)),
        ("place them", () => After(City.GetTrapdata!.GetInt("end_time"), City.addTreatData)),
        ("make more", () => City.TrainTraps(5, "T1", null, 0)),
        ("cancel them", () => City.CancelTrainTraps(s_heard)),
        ("buy traps", () => City.TrainTraps(5, "T2", null, 1)),
        ("destroy traps", () => City.DelTraps(3, "T1", s_heard)),
        ("catch fire", Ignite),
        ("put it out", () => Confirm("FIRE_SAND", "FIRE_SAND")),
        ("patch the wall", () => Items.UseItems("WALLHP1", 1, null)),

        ("study at once", () => City.ImmediatelyStudyTech(3, "SCHOLARS", Institute, null)),
        ("study", () => City.StudyTech(3, "SCHOLARS", Institute, s_heard)),
        ("speed the study up", () => City.AccelTechnology("SPDR2", 1, Institute, 14, null)),
        ("be helped with it", () => Helped(Institute, "2")),
        ("finish it for nothing", () =>
            After(City.CurBuildingData(Institute).GetInt("end_time") - 1,
                () => City.FreeStudyTech(3, "SCHOLARS", Institute, null, true))),
        ("study on", () => City.StudyTech(3, "SCHOLARS", Institute, s_heard)),
        ("pay for the study's end", () => City.ImmediatelyStudyTech(3, "SCHOLARS", Institute, null)),
        ("brew", () => City.AlchemyRun(1, null)),
        ("fetch the brew", () => After(Store.GetInt("alchemy_data.1.end_time"), () => City.GetAlchemy(1, null))),
        ("pour one away", () => City.DelAlchemy(2, null)),
        ("trade at the boat",
            () => City.GetBoatView(boat => City.BoatShopBuy(boat.GetSubJsonTree("normal")!.Keys.First(), null))),
        ("ask the alliance for wood", () => Player.GetUnionController().AskResSupport("W", null)),
        // The client notes a star as the work begins, the server when it ends.
        ("raise the farm to a star", () => City.UpgradeBuilding("B6", Farm, 0, _ => City.GetMainCity())),
        ("reload the city unchanged", () => City.GetMainCity()),
        ("reach the star", ReachStar),
        ("confirm it", () => City.DelBuildingTips(Farm, null)),

        // It speeds what the steps above tell the times of.
        ("activate VIP", () => Items.ActivateVip(1, "VIPT1", 0, false, s_heard)),

        // Last, because the server counts these by the day.
        ("buy stamina", () => City.AddLordStamina("PW2", 1, 1, true, s_heard)),
        ("turn experience into energy", TurnExperienceIntoEnergy),
    ];

    [Fact]
    public void Every_action_leaves_client_and_server_with_the_same_player()
    {
        var before = Compare("sign in");
        foreach (var (what, step) in Steps)
        {
            step();
            var after = Compare(what);
            Assert.True(what.StartsWith("reload", StringComparison.Ordinal) || !after.SequenceEqual(before),
                what + ": nothing happened");
            before = after;
        }
    }

    [Fact]
    public void What_was_done_shows_although_its_answer_got_lost()
    {
        string[] deeds =
        [
            "rename", "drink stamina", "use holy water", "open packs", "take a login reward", "start a buff",
            "set a crystal", "make diamonds", "raise the barracks", "train for diamonds", "choose a formation", "hide",
            "study", "brew",
        ];
        foreach (var (what, step) in Steps.Where(step => deeds.Contains(step.What)))
        {
            LoseReply(step);
            Compare(what);
        }

        var tasks = Player.GetTaskController();
        var done = tasks.getRecommendedTask()!;
        Assert.Equal(TaskObj.Complete, done.fn);
        LoseReply(() => tasks.GetTaskReward((int)TASK_TYPE.GROW_TYPE, done.m_id, null));
        WaitFor(() => !GlobalManager.requestMgr.isBusy && tasks.getRecommendedTask()?.m_id != done.m_id);
    }

    [Fact]
    public void A_free_meal_adds_to_the_stamina_that_the_server_knows_of()
    {
        const int oneOClock = 1_700_053_200;
        After(oneOClock, static () => { });
        InTransaction(static tx => tx.PlayerOf(1).ChangeStamina(-MainActorController.MaxStamina));
        City.AddLordStamina("PW1", 0, 1, false, s_heard);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Clock.Advance(1800);
        UIUseStamina.Show();
        // The player's clock is two hours ahead.
        Assert.StartsWith("14:00 - 16:00", Screen("UseStaminaUI").xLabel("offers/0/Desc").Text, StringComparison.Ordinal);
        PointerEvents.Current.ClickOn(Screen("UseStaminaUI").xSubObject("offers/0/UseBtn"));
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Assert.Equal(
            InTransaction(static tx => (int)tx.PlayerOf(1).Data["stamina"]!), Player.GetMainActorController().stamina);
    }

    /// <summary>
    /// The power that it brings may come by a push, which races with the leap of the clock: the profile tells it for
    /// sure.
    /// </summary>
    private void ReachStar()
    {
        After(City.BuildingQueue!.GetInt("time"), () => WaitFor(() => City.CurBuildingData(Farm).GetInt("tips") == 40));
        Player.GetMainActorController().ViewLordInfo(null);
    }

    private void After(long time, Action then)
    {
        Clock.Advance(time - Now);
        then();
    }

    private void Confirm(string item, string type)
    {
        UIResetLordGenius.Show(item, type, null);
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => !IsOpen("ResetLordGeniusUI"));
    }

    /// <summary>Each ally's help comes by the socket, besides the reply.</summary>
    private void Helped(string slot, string kind)
    {
        var (heard, helps) = (0, -1);
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_HELP, Items, _ => heard++);
        City.HelpBuildingRequest(slot, kind,
            reply => helps = reply.GetSubJsonTreeList("help_list." + Store.GetString("uidk"))[^1].GetInt("current"));
        WaitFor(() => heard == helps);
    }

    private void TurnExperienceIntoEnergy()
    {
        var told = Store.GetInt("a_power");
        Items.EnergyAddByOverExp(20, null);
        WaitFor(() => Store.GetInt("a_power") != told);
    }

    private void Ignite()
    {
        Request("BuildingAction.testWall", "win", 1);
        Clock.Advance(60);
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_SYS_CITY_BROKEN_ID, JsonTree.Create("msg", 1));
    }
}
