using Movra.Engine.Widgets;
using static Movra.Game.ZubCityController;

namespace Movra.Game.Tests.City;

/// <summary>
/// The client calculates many values itself. After every action of the player they must match the server's.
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

    private static readonly UIEventCallback s_noCallback = static _ => { };

    private TreasureController Crystals => Player.Need<TreasureController>();

    private (string What, Action Do)[] Steps =>
    [
        ("offer a ransom", () => City.PrisonReward(500, s_noCallback)),
        ("take poison", () => City.PrisonPoison(s_noCallback)),
        ("be reborn", () => AdvanceTo(Store.GetInt("lord.jail.eTime"), () => City.LordRebirth(0, s_noCallback))),
        ("rename", () => City.ChangeLordName("Aldous", null)),
        ("buy a nickname", () => City.ChangeLordNickName("the Bold", null)),
        ("drop it", () => City.ChangeLordNickName("", null)),
        ("change sex", () => City.SetSex(1, null)),
        ("choose a flag", () => City.ReqSetPersonCountryCode("NO", "", null)),
        ("drink stamina", () => City.AddLordStamina("PW1", 0, 2, false, s_noCallback)),
        ("reset talents", () => Confirm("SR1", "")),
        ("reset talents for diamonds", () => Confirm("SR1", "")),

        ("buy items", () => Items.BuyItems("SPD4", 2, s_noCallback, default)),
        ("use packages", () => Items.UseItems("RES_W1", 2, null)),
        ("use energy", () => Items.EnergyLimitTip("EN1", 10, 2, null, true)),
        ("use experience", () => Items.UseItems("LEXP1", 1, null)),
        ("use holy water", () => Items.UseItems("WATER1", 1, null)),
        ("open packs", () => Items.Openbag(2, "RANDOM_PACK", s_noCallback)),
        ("open gear", () => Items.Openbag(1, "EQUIP_PACK", s_noCallback)),
        ("open stones", () => Items.UseStone("STONE1")),
        ("reload the bag", () => Items.GetBagView(null)),
        ("add VIP points", () => Items.AddVipPoint(2, "VIPS1", 0, false, s_noCallback)),
        ("take a login reward", () => Items.GetLoginInsReward("1", null)),
        ("start a buff", () => Items.bagUseItem("ARMYATK_24", 0, null)),
        ("buy a buff in its place", () => City.UseMainCityBuff("ARMYDEF_24", null)),
        ("set a crystal", () => Crystals.CrystalSet("CSL1_1", null)),
        ("compose crystals", () => Crystals.CrystalCompose(8, "CSL1_1", null)),
        ("swap the crystal", () => Crystals.CrystalSet("CSL1_2", null)),
        ("take it out", () => Crystals.CrystalUnSet("CSL1_2", null)),
        ("make diamonds", () => Items.CombineDiamond("1", s_noCallback)),
        ("fetch them", () =>
            AdvanceTo(City.CombineDiamond!.GetInt("end_time"), () => Items.GetCombineDiamond(s_noCallback))),

        ("collect", () => City.GetBuildingResource([61, 62], null, null)),
        ("build with a buff", () => City.AddBuilding("B4", Plot, 0, null)),
        ("let it finish",
            () => AdvanceTo(City.BuildingQueue!.GetInt("time"), () => WaitFor(() => City.GetBuildLvByIdu(Plot) == 1))),
        ("raise at once", () => City.BuildingDiamondBuild(Plot, 0, null)),
        ("tear down", () => City.RemoveBuilding("B4", Plot, null)),
        ("build at once", () => City.SpeedUpgradeBuilding("B4", Plot, 1, null)),
        ("raise the barracks", () => City.UpgradeBuilding("B7", Barracks, 0, null)),
        ("hire builders", () => City.BuySecondQueue("BUILD_HIRE", 2, 2, null)),
        ("raise the wall", () => City.UpgradeBuilding("B2", Wall, 0, null)),
        ("speed up with the hallow", () => City.AccelBuildingUpgrade("SPD3", 2, Wall, 15, null)),
        ("speed up, buying one", () => City.AccelBuildingUpgrade("SPD2", 3, Wall, 15, null)),
        ("be helped", () => AskForHelp(Wall, "1")),

        // Barracks and wall can still be used while they are being upgraded.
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
        ("dismiss", () => City.DeleteSoldier("S6", 3, 0, s_noCallback)),
        ("dismiss wounded", () => City.DeleteSoldier("S1", 3, 1, _ => City.GetUserSoldider(null))),
        ("choose a formation", () => City.ReqSoldierFormation(2, null)),
        ("hide", () =>
            City.SoldierSetRefuge("1", JsonTree.Create("lord", 3, "soldier", JsonTree.Create("S1", 50)), null)),
        ("come home", () => City.ShelterGoHome(null)),
        ("repair the wall", () => City.WallRepqir(null)),
        ("speed the repair up", () => City.AccelWallRepair("SPDW1", 1, Wall, 150, null)),
        ("pay for the barracks' end", () => City.BuildingDiamondBuild(Barracks, 0, null)),
        ("finish the wall for nothing", () =>
            AdvanceTo(City.GetBuildQueueData(Wall)!.GetInt("time") - 60,
                () => City.FreeBuildBuilding(Wall, 12, 0, _ => City.UpdateWallData()))),

        ("guard the wall",
            () => City.SetWallDefHeros(2, 100, JsonTree.Create("a", JsonTree.Create("heroidu", "H1", "hero_pos", 2)),
                () => { })),
        ("make the first traps", () => City.TrainTraps(40, "T1", null, 0)),
        ("speed them up",
            () => Items.UseSpeedItems("SPDP1", 1, 2, "train", "",
                reply => City.SetTrainDataEndTime(reply.GetInt("extra.endTime")), 151)),
        ("place them", () => AdvanceTo(City.GetTrapdata!.GetInt("end_time"), City.addTreatData)),
        ("make more", () => City.TrainTraps(5, "T1", null, 0)),
        ("cancel them", () => City.CancelTrainTraps(s_noCallback)),
        ("buy traps", () => City.TrainTraps(5, "T2", null, 1)),
        ("destroy traps", () => City.DelTraps(3, "T1", s_noCallback)),
        ("catch fire", Ignite),
        ("put it out", () => Confirm("FIRE_SAND", "FIRE_SAND")),
        ("patch the wall", () => Items.UseItems("WALLHP1", 1, null)),

        ("study at once", () => City.ImmediatelyStudyTech(3, "SCHOLARS", Institute, null)),
        ("study", () => City.StudyTech(3, "SCHOLARS", Institute, s_noCallback)),
        ("speed the study up", () => City.AccelTechnology("SPDR2", 1, Institute, 14, null)),
        ("be helped with it", () => AskForHelp(Institute, "2")),
        ("finish it for nothing", () =>
            AdvanceTo(City.CurBuildingData(Institute).GetInt("end_time") - 1,
                () => City.FreeStudyTech(3, "SCHOLARS", Institute, null, true))),
        ("study on", () => City.StudyTech(3, "SCHOLARS", Institute, s_noCallback)),
        ("pay for the study's end", () => City.ImmediatelyStudyTech(3, "SCHOLARS", Institute, null)),
        ("brew", () => City.AlchemyRun(1, null)),
        ("fetch the brew", () => AdvanceTo(Store.GetInt("alchemy_data.1.end_time"), () => City.GetAlchemy(1, null))),
        ("pour one away", () => City.DelAlchemy(2, null)),
        ("trade at the boat",
            () => City.GetBoatView(boat => City.BoatShopBuy(boat.GetSubJsonTree("normal")!.Keys.First(), null))),
        ("ask the alliance for wood", () => Player.GetUnionController().AskResSupport("W", null)),
        // The client records the star when the construction starts, the server when it ends. So the city is reloaded
        // here.
        ("raise the farm to a star", () => City.UpgradeBuilding("B6", Farm, 0, _ => City.GetMainCity())),
        ("reload the city unchanged", () => City.GetMainCity()),
        ("reach the star", ReachStar),
        ("confirm it", () => City.DelBuildingTips(Farm, null)),

        // Follows the steps above, because VIP would shorten the times that they expect.
        ("activate VIP", () => Items.ActivateVip(1, "VIPT1", 0, false, s_noCallback)),

        // These steps come last, because the server counts them per day.
        ("buy stamina", () => City.AddLordStamina("PW2", 1, 1, true, s_noCallback)),
        ("turn experience into energy", TurnExperienceIntoEnergy),
    ];

    [Fact]
    public void Client_and_server_have_the_same_data_after_every_action()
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
    public void Actions_take_effect_although_their_reply_is_lost()
    {
        string[] actions =
        [
            "rename", "drink stamina", "use holy water", "open packs", "take a login reward", "start a buff",
            "set a crystal", "make diamonds", "raise the barracks", "train for diamonds", "choose a formation", "hide",
            "study", "brew",
        ];
        foreach (var (what, step) in Steps.Where(step => actions.Contains(step.What)))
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
    public void A_free_meal_adds_to_the_stamina_that_the_server_has_stored()
    {
        const int oneOClock = 1_700_053_200;
        AdvanceTo(oneOClock, static () => { });
        InTransaction(static tx => tx.PlayerOf(1).ChangeStamina(-MainActorController.MaxStamina));
        City.AddLordStamina("PW1", 0, 1, false, s_noCallback);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Clock.Advance(1800);
        UIUseStamina.Show();
        // The player's time zone is two hours ahead of the server's.
        Assert.StartsWith("14:00 - 16:00", Screen("UseStaminaUI").xLabel("offers/0/Desc").Text, StringComparison.Ordinal);
        PointerEvents.Current.ClickOn(Screen("UseStaminaUI").xSubObject("offers/0/UseBtn"));
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Assert.Equal(
            InTransaction(static tx => (int)tx.PlayerOf(1).Data["stamina"]!), Player.GetMainActorController().stamina);
    }

    /// <summary>
    /// Lets the farm reach its star and reloads the lord's profile. The push with the lord's new power may come too
    /// late, because the clock jumps, but the profile always contains it.
    /// </summary>
    private void ReachStar()
    {
        AdvanceTo(City.BuildingQueue!.GetInt("time"), () =>
            WaitFor(() => City.CurBuildingData(Farm).GetInt("tips") == 40));
        Player.GetMainActorController().ViewLordInfo(null);
    }

    private void AdvanceTo(long time, Action then)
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

    /// <summary>Asks the alliance for help, and waits for the socket message about each ally who has helped.</summary>
    private void AskForHelp(string slot, string kind)
    {
        var (received, helps) = (0, -1);
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_HELP, Items, _ => received++);
        City.HelpBuildingRequest(slot, kind,
            reply => helps = reply.GetSubJsonTreeList("help_list." + Store.GetString("uidk"))[^1].GetInt("current"));
        WaitFor(() => received == helps);
    }

    private void TurnExperienceIntoEnergy()
    {
        var before = Store.GetInt("a_power");
        Items.EnergyAddByOverExp(20, null);
        WaitFor(() => Store.GetInt("a_power") != before);
    }

    private void Ignite()
    {
        Request("BuildingAction.testWall", "win", 1);
        Clock.Advance(60);
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_SYS_CITY_BROKEN_ID, JsonTree.Create("msg", 1));
    }
}
