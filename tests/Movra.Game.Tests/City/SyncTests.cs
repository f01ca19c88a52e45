using Movra.Engine.Widgets;
using static Movra.Game.ZubCityController;

namespace Movra.Game.Tests.City;

/// <summary>
/// Checks after each of the player's actions that client and server have the same data, because the client calculates
/// many values itself.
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
    private const string CastleSlot = "1", WallSlot = "2", InstituteSlot = "20", BarracksSlot = "41", FarmSlot = "61",
        EmptySlot = "64";

    private static readonly UIEventCallback s_noCallback = static _ => { };

    private TreasureController Crystals => Player.Need<TreasureController>();

    private (string Name, Action Run)[] Steps =>
    [
        ("offer a ransom", () => City.PrisonReward(500, s_noCallback)),
        ("take poison in prison", () => City.PrisonPoison(s_noCallback)),
        ("be reborn after the poisoning",
            () => AdvanceTo(Store.GetInt("lord.jail.eTime"), () => City.LordRebirth(0, s_noCallback))),
        ("change the name", () => City.ChangeLordName("Aldous", null)),
        ("buy a nickname", () => City.ChangeLordNickName("the Bold", null)),
        ("remove the nickname", () => City.ChangeLordNickName("", null)),
        ("change sex", () => City.SetSex(1, null)),
        ("choose a flag", () => City.ReqSetPersonCountryCode("NO", "", null)),
        ("use a stamina item", () => City.AddLordStamina("PW1", 0, 2, false, s_noCallback)),
        ("reset talents", () => UseItemInDialog("SR1", "")),
        ("reset talents for diamonds", () => UseItemInDialog("SR1", "")),

        ("buy items", () => Items.BuyItems("SPD4", 2, s_noCallback, default)),
        ("use wood items", () => Items.UseItems("RES_W1", 2, null)),
        ("use energy", () => Items.EnergyLimitTip("EN1", 10, 2, null, true)),
        ("use experience", () => Items.UseItems("LEXP1", 1, null)),
        ("use holy water", () => Items.UseItems("WATER1", 1, null)),
        ("open packs", () => Items.Openbag(2, "RANDOM_PACK", s_noCallback)),
        ("open equipment packs", () => Items.Openbag(1, "EQUIP_PACK", s_noCallback)),
        ("open stones", () => Items.UseStone("STONE1")),
        ("reload the bag", () => Items.GetBagView(null)),
        ("add VIP points", () => Items.AddVipPoint(2, "VIPS1", 0, false, s_noCallback)),
        ("claim a login reward", () => Items.GetLoginInsReward("1", null)),
        ("start a buff", () => Items.bagUseItem("ARMYATK_24", 0, null)),
        ("buy a buff that replaces it", () => City.UseMainCityBuff("ARMYDEF_24", null)),
        ("socket a crystal", () => Crystals.CrystalSet("CSL1_1", null)),
        ("combine crystals", () => Crystals.CrystalCompose(8, "CSL1_1", null)),
        ("replace the socketed crystal", () => Crystals.CrystalSet("CSL1_2", null)),
        ("remove the socketed crystal", () => Crystals.CrystalUnSet("CSL1_2", null)),
        ("start to combine diamonds", () => Items.CombineDiamond("1", s_noCallback)),
        ("collect the combined diamonds", () =>
            AdvanceTo(City.CombineDiamond!.GetInt("end_time"), () => Items.GetCombineDiamond(s_noCallback))),

        ("collect resources", () => City.GetBuildingResource([61, 62], null, null)),
        ("build with a buff", () => City.AddBuilding("B4", EmptySlot, 0, null)),
        ("wait until it is built",
            () => AdvanceTo(City.BuildingQueue!.GetInt("time"), () =>
                WaitFor(() => City.GetBuildLvByIdu(EmptySlot) == 1))),
        ("upgrade at once", () => City.BuildingDiamondBuild(EmptySlot, 0, null)),
        ("demolish it", () => City.RemoveBuilding("B4", EmptySlot, null)),
        ("build at once", () => City.SpeedUpgradeBuilding("B4", EmptySlot, 1, null)),
        ("upgrade the barracks", () => City.UpgradeBuilding("B7", BarracksSlot, 0, null)),
        ("hire builders", () => City.BuySecondQueue("BUILD_HIRE", 2, 2, null)),
        ("upgrade the wall", () => City.UpgradeBuilding("B2", WallSlot, 0, null)),
        ("speed the upgrade up with a hallow", () => City.AccelBuildingUpgrade("SPD3", 2, WallSlot, 15, null)),
        ("speed the upgrade up with a bought item", () => City.AccelBuildingUpgrade("SPD2", 3, WallSlot, 15, null)),
        ("get help with the upgrade", () => AskForHelp(WallSlot, "1")),

        // The next steps use the barracks and the wall while they are being upgraded.
        ("train soldiers", () =>
            City.TrainSoldierBuilding("S1", BarracksSlot, 100, 1200, TrainSoldierType.Normal, null)),
        ("speed the training up", () => City.AccelTrainSoldier("SPD1", 1, BarracksSlot, 13, null)),
        ("finish the training for diamonds", () => City.TrainSoldierBuildingEnd(1, BarracksSlot, null)),
        ("train for diamonds",
            () => City.TrainSoldierBuilding("S1", BarracksSlot, 5, 0, TrainSoldierType.UseDiamond, null)),
        ("train with items",
            () => City.TrainSoldierBuilding("S1", BarracksSlot, 30, 0, TrainSoldierType.UseTrainItem, null)),
        ("promote soldiers", () => City.UpgradeSoldier(0, "S1", "S6", 100, BarracksSlot, null)),
        ("speed the promotion up", () => City.AccelUpgradeSoldier("SPDT1", 1, BarracksSlot, 13, null)),
        ("finish the promotion for diamonds", () => City.FinishSoldierUp(BarracksSlot, 1, null)),
        ("promote soldiers at once", () => City.UpgradeSoldier(1, "S1", "S6", 5, BarracksSlot, null)),
        ("dismiss soldiers", () => City.DeleteSoldier("S6", 3, 0, s_noCallback)),
        ("dismiss wounded soldiers", () => City.DeleteSoldier("S1", 3, 1, _ => City.GetUserSoldider(null))),
        ("choose a formation", () => City.ReqSoldierFormation(2, null)),
        ("hide in the refuge", () =>
            City.SoldierSetRefuge("1", JsonTree.Create("lord", 3, "soldier", JsonTree.Create("S1", 50)), null)),
        ("leave the refuge", () => City.ShelterGoHome(null)),
        ("repair the wall", () => City.WallRepqir(null)),
        ("speed the repair up", () => City.AccelWallRepair("SPDW1", 1, WallSlot, 150, null)),
        ("finish the barracks for diamonds", () => City.BuildingDiamondBuild(BarracksSlot, 0, null)),
        ("finish the wall for free", () =>
            AdvanceTo(City.GetBuildQueueData(WallSlot)!.GetInt("time") - 60,
                () => City.FreeBuildBuilding(WallSlot, 12, 0, _ => City.UpdateWallData()))),

        ("guard the wall",
            () => City.SetWallDefHeros(2, 100, JsonTree.Create("a", JsonTree.Create("heroidu", "H1", "hero_pos", 2)),
                () => { })),
        ("make the first traps", () => City.TrainTraps(40, "T1", null, 0)),
        ("speed the traps up",
            () => Items.UseSpeedItems("SPDP1", 1, 2, "train", "",
                reply => City.SetTrainDataEndTime(reply.GetInt("extra.endTime")), 151)),
        ("collect the finished traps", () => AdvanceTo(City.GetTrapdata!.GetInt("end_time"), City.addTreatData)),
        ("make more traps", () => City.TrainTraps(5, "T1", null, 0)),
        ("cancel the traps", () => City.CancelTrainTraps(s_noCallback)),
        ("buy traps", () => City.TrainTraps(5, "T2", null, 1)),
        ("destroy traps", () => City.DelTraps(3, "T1", s_noCallback)),
        ("set the wall on fire", Ignite),
        ("put the fire out", () => UseItemInDialog("FIRE_SAND", "FIRE_SAND")),
        ("repair the wall with an item", () => Items.UseItems("WALLHP1", 1, null)),

        ("research a technology at once", () => City.ImmediatelyStudyTech(3, "SCHOLARS", InstituteSlot, null)),
        ("research a technology", () => City.StudyTech(3, "SCHOLARS", InstituteSlot, s_noCallback)),
        ("speed the research up", () => City.AccelTechnology("SPDR2", 1, InstituteSlot, 14, null)),
        ("get help with the research", () => AskForHelp(InstituteSlot, "2")),
        ("finish the research for free", () =>
            AdvanceTo(City.CurBuildingData(InstituteSlot).GetInt("end_time") - 1,
                () => City.FreeStudyTech(3, "SCHOLARS", InstituteSlot, null, true))),
        ("research the next level", () => City.StudyTech(3, "SCHOLARS", InstituteSlot, s_noCallback)),
        ("finish the research for diamonds", () => City.ImmediatelyStudyTech(3, "SCHOLARS", InstituteSlot, null)),
        ("convert an essence", () => City.AlchemyRun(1, null)),
        ("collect the converted essence",
            () => AdvanceTo(Store.GetInt("alchemy_data.1.end_time"), () => City.GetAlchemy(1, null))),
        ("discard an essence", () => City.DelAlchemy(2, null)),
        ("trade at the boat",
            () => City.GetBoatView(boat => City.BoatShopBuy(boat.GetSubJsonTree("normal")!.Keys.First(), null))),
        ("ask the alliance for wood", () => Player.GetUnionController().AskResSupport("W", null)),
        // Reloads the city after the request, because the client records the star when the construction starts, the
        // server when it ends.
        ("upgrade the farm to a star", () => City.UpgradeBuilding("B6", FarmSlot, 0, _ => City.GetMainCity())),
        ("reload the city unchanged", () => City.GetMainCity()),
        ("wait for the star", ReachStar),
        ("confirm the star", () => City.DelBuildingTips(FarmSlot, null)),

        // VIP is activated after the steps above, because it would shorten the times that they expect.
        ("activate VIP", () => Items.ActivateVip(1, "VIPT1", 0, false, s_noCallback)),

        // These steps come last, because a new day would reset their daily counts.
        ("buy stamina", () => City.AddLordStamina("PW2", 1, 1, true, s_noCallback)),
        ("turn experience into energy", TurnExperienceIntoEnergy),
    ];

    [Fact]
    public void Client_and_server_have_the_same_data_after_every_action()
    {
        var oldData = CompareClientAndServer("sign in");
        foreach (var (name, run) in Steps)
        {
            run();
            var newData = CompareClientAndServer(name);
            Assert.True(name.StartsWith("reload", StringComparison.Ordinal) || !newData.SequenceEqual(oldData),
                name + ": nothing happened");
            oldData = newData;
        }
    }

    [Fact]
    public void Actions_take_effect_although_their_reply_is_lost()
    {
        string[] actions =
        [
            "change the name", "use a stamina item", "use holy water", "open packs", "claim a login reward",
            "start a buff", "socket a crystal", "start to combine diamonds", "upgrade the barracks",
            "train for diamonds", "choose a formation", "hide in the refuge", "research a technology",
            "convert an essence",
        ];
        foreach (var (name, run) in Steps.Where(step => actions.Contains(step.Name)))
        {
            LoseReply(run);
            CompareClientAndServer(name);
        }

        var tasks = Player.GetTaskController();
        var finishedTask = tasks.getRecommendedTask()!;
        Assert.Equal(TaskObj.Complete, finishedTask.fn);
        LoseReply(() => tasks.GetTaskReward((int)TASK_TYPE.GROW_TYPE, finishedTask.m_id, null));
        WaitFor(() => !GlobalManager.requestMgr.isBusy && tasks.getRecommendedTask()?.m_id != finishedTask.m_id);
    }

    [Fact]
    public void A_free_meal_adds_to_the_stamina_that_the_server_has_stored()
    {
        const int oneOClock = 1_700_053_200;
        AdvanceTo(oneOClock, static () => { });
        InTransaction(static tx => tx.GetPlayer(1).ChangeStamina(-MainActorController.MaxStamina));
        City.AddLordStamina("PW1", 0, 1, false, s_noCallback);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Clock.Advance(1800);
        UIUseStamina.Show();
        // The meal starts at 12:00 on the server, whose time zone is two hours behind the player's.
        Assert.StartsWith("14:00 - 16:00", Screen("UseStaminaUI").xLabel("offers/0/Desc").Text, StringComparison.Ordinal);
        PointerEvents.Current.ClickOn(Screen("UseStaminaUI").xSubObject("offers/0/UseBtn"));
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Assert.Equal(
            InTransaction(static tx => (int)tx.GetPlayer(1).Data["stamina"]!), Player.GetMainActorController().stamina);
    }

    /// <summary>
    /// Advances the clock until the farm reaches its star. Reloads the lord's profile, because the socket message with
    /// his new power may arrive too late.
    /// </summary>
    private void ReachStar()
    {
        AdvanceTo(City.BuildingQueue!.GetInt("time"), () =>
            WaitFor(() => City.CurBuildingData(FarmSlot).GetInt("tips") == 40));
        Player.GetMainActorController().ViewLordInfo(null);
    }

    private void AdvanceTo(long time, Action action)
    {
        Clock.Advance(time - Now);
        action();
    }

    private void UseItemInDialog(string item, string type)
    {
        UIResetLordGenius.Show(item, type, null);
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => !IsOpen("ResetLordGeniusUI"));
    }

    /// <summary>Asks the alliance for help, and waits for a socket message about each ally who has helped.</summary>
    private void AskForHelp(string slot, string queueType)
    {
        var (messageCount, helperCount) = (0, -1);
        Player.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_HELP, Items, _ => messageCount++);
        City.HelpBuildingRequest(slot, queueType,
            reply => helperCount =
            reply.GetSubJsonTreeList("help_list." + Store.GetString("uidk"))[^1].GetInt("current"));
        WaitFor(() => messageCount == helperCount);
    }

    private void TurnExperienceIntoEnergy()
    {
        var oldEnergy = Store.GetInt("a_power");
        Items.EnergyAddByOverExp(20, null);
        WaitFor(() => Store.GetInt("a_power") != oldEnergy);
    }

    private void Ignite()
    {
        Request("BuildingAction.testWall", "win", 1);
        Clock.Advance(60);
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_SYS_CITY_BROKEN_ID, JsonTree.Create("msg", 1));
    }
}
