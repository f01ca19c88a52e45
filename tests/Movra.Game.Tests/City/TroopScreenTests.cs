/*
 * Plays through the barracks, hospital, church, refuge, wall and watchtower screens as a player
 * would, then compares the outcome with the server. Most steps open a screen, choose a number and
 * tap a button; PayShownPrice wraps the taps that cost diamonds, and AssertServerAgrees compares
 * soldier and trap counts at the end of a scenario. The tests share the starting player in the
 * JSON below, from which the expected numbers follow. Some tests skip the taps and feed messages
 * or stored values to the client to reach states that are slow to play.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>
/// Tests the screens for troops and defence by tapping their buttons. Odd buff values make prices fractional, to reveal
/// wrong rounding.
/// </summary>
public sealed class TroopScreenTests() : PlayerTest("""
    {"user_info":{"score":{"D":90000,"S":2500}},
     "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":8},"3":{"build_lv":9},"41":{"build_lv":8},
       "8":{"build_id":"B38","build_lv":2}}},
     "time_buff":{"10_spd_train":[{"add":0.17,"endTime":2000000000}],"10_spd_treat":[{"add":0.23,"endTime":2000000000}],
       "1_1_cr":[{"add":0.29,"endTime":2000000000}],"1_2_cr":[{"add":0.35,"endTime":2000000000}]},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":300,"curnum":233,"hurt":67},"S6":{"soldier_id":"S6","sum":50,"curnum":13,"hurt":37}},
     "churchView":{"water":40,"pro_time":2000000000,"soul_list":{"S6":30,"S11":5}},
     "wall_data":{"wall_info":{"hp":900,"max_hp":5000},"traps_list":{"T1":{"sum":20,"hurt":7}}},
     "bagView":{"item_list":{"SPD1":5}}}
    """)
{
    /// <summary>
    /// Field initializers run before the base constructor, so the clock is in place before the
    /// player enters the game. Exact comparisons of seconds depend on it.
    /// </summary>
    private readonly ManualClock _clock = new();

    private ZubCityController City => Player.GetZubCityController();

    /// <summary>
    /// The base class shuts down first, while the manual clock still exists.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        _clock.Dispose();
    }

    [Fact]
    public void Soldiers_are_trained_collected_promoted_and_dismissed()
    {
        UITrainingSoldier.Show("41");
        var trainingScreen = Screen("TrainingSoldierUI");
        ChooseNumber(trainingScreen, 23);
        PayShownPrice(trainingScreen, "SpeedTrainingBtn", "NeedDiamond", needsConfirmation: true);
        // The screen starts on S6, of which 13 are at home: 13 + 23 = 36.
        Assert.Equal(36, City.GetSoldierCurNum("S6"));

        // Zero soldiers must be refused with a message, and the screen stays open for the next
        // number.
        ChooseNumber(trainingScreen, 0);
        Click(trainingScreen, "TrainingBtn");
        WaitForMessage("Maincity_136");
        ChooseNumber(trainingScreen, 31);
        // Read before the tap, because a successful start closes the screen.
        var shownTime = trainingScreen.xLabel("realTime").Text;
        Click(trainingScreen, "TrainingBtn");
        WaitFor(() => !IsOpen("TrainingSoldierUI"));
        // 08:23 is 8 * 60 + 23 = 503 seconds, so the label and the stored end time must agree to
        // the second even with the training buff.
        Assert.Equal(("08:23", 503),
            (shownTime, City.GetBuildingTrainData("41")!.GetInt("time") - TimeMgr.instance.GetTimeStamp()));
        // Opened again during the training, the screen offers to finish it for diamonds, which
        // brings 36 + 31 = 67.
        UITrainingSoldier.Show("41");
        PayShownPrice(Screen("TrainingSoldierUI"), "DiamondTrainingBtn", "FinishDiamond", needsConfirmation: true);
        Assert.Equal(67, City.GetSoldierCurNum("S6"));

        // The variable from the first opening is used again here, so this relies on the screen
        // object being reused.
        Click(trainingScreen, "list/S1/Root");
        Click(trainingScreen, "list/S1/upgrade_btn");
        var promotionScreen = Screen("SoldierUpgradeUI");
        ChooseNumber(promotionScreen, 97);
        PayShownPrice(promotionScreen, "SpeedUpgradeBtn", "NeedDiamond");
        // 97 soldiers move from one type to the other: 233 - 97 = 136 and 67 + 97 = 164.
        Assert.Equal((136, 164), (City.GetSoldierCurNum("S1"), City.GetSoldierCurNum("S6")));

        Click(promotionScreen, "DetailInfo");
        Click(Screen("SoldierDetailUI"), "RemoveBtn");
        ChooseNumber(Screen("DeleteSoldierUI"), 4);
        Click(Screen("DeleteSoldierUI"), "DeleteBtn");
        Answer("soldier_dismissal_tips1", "word_ok");
        WaitFor(() => !IsOpen("SoldierDetailUI"));
        // 164 less the 4 dismissed.
        Assert.Equal(160, City.GetSoldierCurNum("S6"));
        AssertServerAgrees();
    }

    [Fact]
    public void A_task_for_locked_soldiers_shows_what_they_need()
    {
        // The task must be waiting before the screen opens, since it makes the screen select S11.
        // The barracks has level 8, below the level 13 shown as the requirement.
        TaskManager.instance.waitTask = new TaskObj("GD_1", JsonTree.Create("type", 6, "target", "S11"));
        UITrainingSoldier.Show("41");
        var trainingScreen = Screen("TrainingSoldierUI");
        Assert.True(trainingScreen.xSubObject("SoldierUnlock").ActiveInHierarchy);
        Assert.EndsWith("Lv.13", trainingScreen.xLabel("Unlock").Text);
    }

    [Fact]
    public void Holding_the_item_button_trains_until_the_items_are_gone()
    {
        GlobalManager.IS_NEW_MAP = true;
        Items.BuyItems("SPDT1", 3, null, default);
        // The purchase is answered later, and the training button needs the items in the bag.
        WaitFor(() => GetOwnedCount("SPDT1") == 3);
        UITrainingSoldier.Show("41");
        var trainingScreen = Screen("TrainingSoldierUI");
        ChooseNumber(trainingScreen, 2);
        Click(trainingScreen, "UseItemTrainingBtn");
        // Turns the confirmation off, otherwise the dialog would interrupt the holding below.
        Click(Screen("UseTrainSpeedUpItemUI"), "checkbox_bg");
        Click(Screen("UseTrainSpeedUpItemUI"), "YesBtn");
        WaitFor(() => City.GetSoldierCurNum("S6") == 15);

        ChooseNumber(Screen("TrainingSoldierUI"), 2);
        // A batch of 2 soldiers uses one item. The first tap made 13 + 2 = 15 and left two items,
        // so holding trains two more batches, 15 + 4 = 19, before the message about missing items.
        Hold(trainingScreen.xSubObject("UseItemTrainingBtn"), () => WaitForMessage("lack_acc_camp"));
        Assert.Equal((19, 0), (City.GetSoldierCurNum("S6"), GetOwnedCount("SPDT1")));
        AssertServerAgrees();
    }

    [Fact]
    public void The_wounded_are_healed_the_fallen_revived_and_troops_hidden()
    {
        UITroopDetail.Show();
        Click(Screen("TroopDetailUI"), "GoHospital");
        var hospitalScreen = Screen("HospitalCureSoldierUI");
        // Leaves 67 - 26 = 41 wounded S1 for the ordinary treatment that follows the paid one.
        hospitalScreen.xWidget<XTroopChoice>("Choice").Choose("S1", 26);
        PayShownPrice(hospitalScreen, "SpeedTreatBtn", "needDiamondNum");
        Click(hospitalScreen, "TreatBtn");
        // The speed-up button appears when the treatment has started, and cnum then holds the
        // soldiers in treatment.
        WaitFor(() => hospitalScreen.xSubObject("ItemSpeedBtn").ActiveInHierarchy);
        Assert.Equal(41, Store.GetInt("soldier_list.S1.cnum"));
        // The same button now pays for finishing the running treatment.
        PayShownPrice(hospitalScreen, "SpeedTreatBtn", "needDiamondNum");
        Click(hospitalScreen, "CloseBtn");

        UIChurchRevivalSoldier.Show("8");
        Click(Screen("ChurchRevivalSoldierUI"), "ReviveBtn");
        WaitForMessage("church_suc_revive");
        // S11 had none at home and gets its 5 fallen back. S6 has 13 at home and 30 revived, and
        // the other 19 come from the hospital.
        Assert.Equal((5, 62, 1),
            (City.GetSoldierCurNum("S11"), City.GetSoldierCurNum("S6"), Store.GetInt("churchView.water")));
        // The bag contains no holy water, so the button opens the shop, which offers a pack of it.
        Click(Screen("ChurchRevivalSoldierUI"), "UseBtn");
        Assert.Contains(Localization.Get("pack_name_water"),
            Screen("StoredValueNewUI").Object.GetComponentsInChildren<Label>(includeInactive: false)
                .Select(static label => label.Text));
        // Closes the shop so that it does not cover the refuge screen.
        UIMgr.instance.CloseUI("StoredValueNewUI");

        UISelectRefugeSoldier.Show("1", 320);
        var refugeScreen = Screen("SelectRefugeSoldierUI");
        Click(refugeScreen, "SelectBtn");
        // The select button fills the limit of 320 in list order: all 300 S1, healed by now, and
        // then 20 S6.
        Click(refugeScreen, "BattleBtn");
        // The shelter data may arrive before other requests have ended, so both are awaited before
        // the comparison with the server.
        WaitFor(() => City.shelterData != null && !GlobalManager.requestMgr.isBusy);
        Assert.Equal("""{"S1":300,"S6":20}""", City.shelterData!.GetSubJsonTree("soldier")!.ToString());
        AssertServerAgrees();
    }

    [Fact]
    public void A_typed_number_stays_with_its_soldier_type_while_the_list_changes()
    {
        UISelectRefugeSoldier.Show("1", 320);
        var refugeScreen = Screen("SelectRefugeSoldierUI");
        var troopChoice = refugeScreen.xWidget<XTroopChoice>("Choice");
        troopChoice.Choose("S6", 12);
        // Opens the number pad for the S6 row and types 5 without confirming, so the input is
        // still pending when the list changes.
        Click(refugeScreen.xSubObject("list/S6").Need("numArea"));
        var numberPad = Screen("NumInputUI");
        Click(numberPad, "5Btn");
        // S1 has nobody at home any more, S6 falls below the chosen 12, and S11 joins the list. A
        // pad that remembered a row position would now write to the wrong type.
        Store.UpdatePropertySet(new JsonTree
        {
            ["soldier_list.S1.curnum"] = 0, ["soldier_list.S6.curnum"] = 9,
            ["soldier_list.S11"] = JsonTree.Create("soldier_id", "S11", "curnum", 30),
        });
        Host.Run(0.1f);
        // The choice of 12 is cut to the 9 that remain, and the new type starts at 0.
        Assert.Equal(("""{"S6":9,"S11":0}""", "9"),
            (troopChoice.Chosen.ToString(), refugeScreen.xLabel("SelectSoldierTotal").Text));
        Click(numberPad, "SureBtn");
        Assert.Equal(("""{"S6":5,"S11":0}""", "5"),
            (troopChoice.Chosen.ToString(), refugeScreen.xLabel("SelectSoldierTotal").Text));
    }

    [Fact]
    public void The_church_lists_fallen_soldiers_and_its_holy_water_grows_up_to_the_limit()
    {
        // Waits for all replies, because a late one would set the client's clock back.
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        var dispatcher = Player.Need<ZubMsgDispatch>();
        // Empties the list from the starting data, so that the fallen soldiers come from the
        // message below.
        Store.SetSubJsonTree("churchView.soul_list", new JsonTree());
        dispatcher.Dispatch(ZubMsgNo.ACK_CHURCH_SOUL_LIST, JsonTree.Parse("""{"soldier":[{"id":"S1","num":1500}]}""")!);
        dispatcher.Dispatch(ZubMsgNo.ACK_SYS_NOTICE_WATER, JsonTree.Create("water", 997));
        // A step of 61 seconds adds 2 water: 997, 999, and then 1000 instead of 1001. The church
        // asks for attention when the limit is reached.
        foreach (var expectedState in ((int, bool)[])[(997, false), (999, false), (1000, true)])
        {
            Host.Run(0.3f);
            Assert.Equal(expectedState,
                (Store.GetInt("churchView.water_btn"), Player.GetGuideController().IsNeedHandle("churchView")));
            _clock.Advance(61);
        }
    }

    [Fact]
    public void News_of_fallen_soldiers_includes_the_holy_water_gathered_meanwhile()
    {
        InTransaction(static tx =>
        {
            // Changes the player on the server without any request from the client, so the client
            // can learn of it just through the news it is sent.
            var church = new Church(tx.GetPlayer(1));
            // Added before the souls, so that the news about them has to carry the new amount: 40
            // + 80 = 120.
            church.ChangeWater(80);
            church.KeepSouls([("S1", 5)]);
        });
        WaitFor(() => Store.GetInt("churchView.soul_list.S1") == 5);
        Assert.Equal(120, Store.GetInt("churchView.water_btn"));
    }

    [Fact]
    public void Mortar_bought_for_diamonds_repairs_the_wall_and_heroes_defend_it()
    {
        UICityDefenseWall.Show("2");
        Click(Screen("CityDefenseWallUI"), "wall_repair");
        Click(Screen("CastleWallRepairUI"), "AddBtn");
        Click(Screen("UseResourceItemsUI"), "xlist/0/buy");
        // Pays for the mortar; the two taps after it use the item, first from the list and then in
        // the dialog for the amount.
        PayShownPrice(Screen("WallBuyItemsUI"), "use", "diamondNum", needsConfirmation: true);
        Click(Screen("UseResourceItemsUI"), "xlist/0/use");
        Click(Screen("UseItemsUI"), "use");
        // The wall starts at 900, so a higher value shows that the mortar has worked. The server
        // is asked afterwards for the same number.
        WaitFor(() => Store.GetInt("wall_data.wall_info.hp") > 900 && !GlobalManager.requestMgr.isBusy);
        Assert.Equal(Store.GetInt("wall_data.wall_info.hp"),
            Request("BuildingAction.wallView").res.GetInt("wall_data.wall_info.hp"));
        UIMgr.instance.CloseUI("UseResourceItemsUI");
        Click(Screen("CastleWallRepairUI"), "Close");

        Click(Screen("CityDefenseWallUI"), "defense_hero");
        Click(Screen("HeroGuardingCityUI"), "btn");
        // Makes the server refuse the team, which must stay selected.
        Faults.AddHttpFault("AttackAction.setFormation", new Fault.ErrorCode("Maincity_86"));
        Click(Screen("SelectHeroToPlayUI"), "SureBtn");
        WaitForMessage("Maincity_86");
        // Removes the refusal, so that the next message seen belongs to the second attempt. The
        // fault affects one request, and the second one goes through.
        UIMgr.instance.CloseUI("AutoHiddenMessageUI");
        Click(Screen("SelectHeroToPlayUI"), "SureBtn");
        WaitForMessage("word_saveComplete");
        WaitFor(() => !IsOpen("SelectHeroToPlayUI"));
        // The closed selection screen must have handed its team to the screen beneath it, which
        // shows a head in the first position.
        Assert.True(Screen("HeroGuardingCityUI").xSubObject("Info/hero1/head").ActiveSelf);
        Assert.Equal(Store.m_jsonTree.GetJson("wall_data.formation"),
            Request("BuildingAction.wallView").res.GetJson("wall_data.formation"));
    }

    [Fact]
    public void The_wall_is_repaired_and_its_traps_are_built_mended_and_destroyed()
    {
        UICityDefenseWall.Show("2");
        var wallScreen = Screen("CityDefenseWallUI");
        Click(wallScreen, "wall_repair");
        Click(Screen("CastleWallRepairUI"), "RepairBtn");
        WaitFor(() => Screen("CastleWallRepairUI").xSubObject("RepairSp").ActiveInHierarchy);
        // The repair adds 600 to the 900 points, and the wall screen below the dialog must follow
        // without being reopened.
        Assert.Equal("1,500", wallScreen.xLabel("CurValue").Text);
        Click(Screen("CastleWallRepairUI"), "Close");

        Click(Screen("CityDefenseWallUI"), "trap_repair");
        var repairScreen = Screen("TrapRepairUI");
        Click(repairScreen, "allSelectBtn");
        // Mends the 7 damaged T1, which join the 20 intact ones.
        PayShownPrice(repairScreen, "SpeedRepairBtn", "NeedDiamond", needsConfirmation: true);
        Click(repairScreen, "Close");

        Click(Screen("CityDefenseWallUI"), "trap_workshop");
        var workshopScreen = Screen("TrapWorkShop1UI");
        Click(workshopScreen, "T2");
        // Far more than fits: the number is cut to the free places, 400 - 27 = 373.
        ChooseNumber(Screen("TrapWorkShopUI"), 9999);
        PayShownPrice(Screen("TrapWorkShopUI"), "SpeedTrainingBtn", "Dvalue", needsConfirmation: true);
        Assert.Equal((27, 373), (City.GetTrapnum("T1"), City.GetTrapnum("T2")));

        Click(Screen("TrapWorkShop1UI"), "T1");
        var trapScreen = Screen("TrapWorkShopUI");
        // With 27 + 373 = 400 traps the wall is full, so building must fail with the limit in the
        // message.
        Click(trapScreen, "TrainingBtn");
        WaitForMessage($"{Localization.Get("msg_code_109")} {Localization.Format("wall_full", 400)}");
        Click(trapScreen, "DestroyBtn");
        Click(Screen("DestroyTrapUI"), "DestroyTrapBtn");
        // Destroying the 27 T1 leaves 400 - 373 = 27 free places, the new maximum on the label.
        WaitFor(() => trapScreen.xLabel("Sum").Text == "/27");
        Click(Screen("TrapWorkShopUI"), "TrainingBtn");
        WaitFor(() => workshopScreen.xSubObject("CancelWork").ActiveInHierarchy && !IsOpen("TrapWorkShopUI"));
        AssertServerAgrees();
    }

    [Fact]
    public void The_watchtower_warns_of_marches_until_they_are_ignored_or_gone()
    {
        var (watchtower, now) = (Player.Need<WatchTowerController>(), TimeMgr.instance.GetTimeStamp());
        // Loads the real log first. A reply arriving later would replace the marches made up
        // below.
        watchtower.GetArmyInfoLog(null);
        WaitFor(() => Store.ContainsKey("ArmyInfoLog"));
        Store.SetSubJsonTreeList("ArmyInfoLog.log",
            [CreateMarch("rally", 3), CreateMarch("help", 4), CreateMarch("attack", 2)]);
        UIMgr.instance.ShowUI("WatchTowerWarningUI",
            JsonTree.Create("build_idu", "3", "data", Store.GetSubJsonTree("ArmyInfoLog")));
        var warningScreen = Screen("WatchTowerWarningUI");
        Assert.Equal((true, true), GetAlert());
        // Acts as a switch: the first tap silences the alert and the second one, below, brings it
        // back.
        Click(warningScreen, "IgnoreAllBtn");
        Assert.Equal((false, false), GetAlert());
        Click(warningScreen, "IgnoreAllBtn");

        // The third row is the march named attack, in the order of the list above.
        Click(warningScreen.xWidget<XList>("list")[2].Object.Need("ViewBtn"));
        // The name contains colour markup, which must appear as plain text and not colour the
        // label.
        Assert.Equal(Movra.Engine.Widgets.Markup.Escape("[FF0000]Red"),
            Screen("WatchTowerFunctionUI").xLabel("EnemyName").Text);
        // Ends the attack at the current time, which must close its open detail screen. The rally
        // and the help remain, so there is still an alert but no longer an attack.
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_SYNC_WATCH_TOWER,
            JsonTree.Create("marchId", "attack", "time", now));
        WaitFor(() => !IsOpen("WatchTowerFunctionUI"));
        Assert.Equal((true, false), GetAlert());

        (bool, bool) GetAlert() => (watchtower.NeedAlert(out var isAttack), isAttack);

        // The march ends 9000 seconds from now, so it cannot run out during the test.
        JsonTree CreateMarch(string id, int type) => JsonTree.Create(
            "marching_id", id, "type", type, "time", now,
            "offensive", JsonTree.Create("end_time", now + 9000, "name", "[FF0000]Red"));
    }

    /// <summary>
    /// Taps a button that costs diamonds. Fails unless the server charges exactly the price that the label shows.
    /// </summary>
    private void PayShownPrice(XUI screen, string button, string label, bool needsConfirmation = false)
    {
        // Reads the price before the tap, because the label can change with it. The label must
        // hold a plain whole number; a thousands separator would make the parsing fail.
        var (oldDiamonds, price) = (GetOwnedCount("D"), int.Parse(screen.xLabel(label).Text));
        Click(screen, button);
        if (needsConfirmation)
            AgreeToPrice();
        // Waits for the balance to change, so a price of zero would never get past this line.
        WaitFor(() => GetOwnedCount("D") != oldDiamonds && !GlobalManager.requestMgr.isBusy);
        Assert.Equal(price, oldDiamonds - GetOwnedCount("D"));
        Host.Run(0.5f);
    }

    private void AssertServerAgrees()
    {
        // Takes the client's numbers before the request, so that its reply cannot influence them.
        var clientCounts = ListCounts(Store.m_jsonTree);
        Assert.Equal(ListCounts(Request("IndexAction.run").res), clientCounts);

        // Lists the numbers in a fixed order, so a difference in a failed comparison is identified
        // by its position. A new soldier or trap type in a test has to be added here to be
        // compared.
        static List<int> ListCounts(JsonTree player) =>
        [
            player.GetInt("lord.sword"),
            .. from id in (string[])["S1", "S6", "S11"]
               from countName in (string[])["sum", "curnum", "hurt", "cnum"]
               select player.GetInt($"soldier_list.{id}.{countName}"),
            .. ((string[])["T1.sum", "T1.hurt",
                "T2.sum"]).Select(countName => player.GetInt("wall_data.traps_list." + countName)),
        ];
    }
}
