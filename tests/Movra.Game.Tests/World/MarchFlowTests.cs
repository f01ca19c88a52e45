/*
 * Plays whole marches through the real screens: a test enters the map, moves to a suitable cell,
 * taps its marker and goes through the army screen to the battle button. The server answers later,
 * so a test waits for the client's data, mostly the march queue, before it checks or goes on.
 * Soldiers at home are counted before and after to show that none are lost or doubled. The last
 * two tests disturb the connection, by a restart and by a slow reply. The player starts in
 * alliance 20, which decides whose castles count as foreign.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Tests sending armies by tapping, with a real server.</summary>
public sealed class MarchFlowTests() : MapTapTest("""
    {"group": {"gid": "20", "status": 1}, "lord": {"hallows": {"list": {"HALLOWS_2": {"on": 1}}}}}
    """, stage: "mid")
{
    private const string ArmyScreen = UISelectArmyToMarch.Screen, Teleport = "TRANSFER_RANDOM";

    [Fact]
    public void A_player_bookmarks_a_field_sends_gatherers_speeds_them_up_and_recalls_them()
    {
        // Counted before anything is sent, as the reference for both balances below.
        var soldiersAtHome = TapCellAndCountSoldiersAtHome(MAP_TP.RES, "WorldResourcesMineUI");
        Tap("WorldResourcesMineUI", "BookMark");
        Tap("WorldBookMarkUI", "SureBtn");
        WaitFor(() => Store.GetSubJsonTreeList("bookmark").Count == 1);

        Tap("WorldResourcesMineUI", "CollectBtn");
        Tap(ArmyScreen, "SelectHero");
        Tap("SelectHeroToPlayUI", "SureBtn");
        Tap(ArmyScreen, "SelectSoldier");
        Tap(ArmyScreen, "PopupBtn");
        Tap(ArmyScreen, "AddBtn");
        Tap("MessageBox", "btnList/0");
        WaitFor(() => Screens.GetUI(ArmyScreen)!.GetWidget<Label>("ProfileId").Text.EndsWith('1'));
        // Read before the battle button is tapped, while the screen still shows this army.
        var shownTime = Screens.GetUI(ArmyScreen)!.GetWidget<Label>("needTimeLbl").Text;
        Tap(ArmyScreen, "BattleBtn");
        var march = WaitForMarch();
        // A TimeSpan prints as hours, minutes and seconds, so 90 seconds give 00:01:30, which has
        // to be the label's format too.
        Assert.Equal(shownTime, $"{TimeSpan.FromSeconds(march.GetInt("eTime") - march.GetInt("sTime"))}");
        Assert.Equal((2, 3), (march.GetInt("formation.lord"), march.GetSubJsonTreeList("formation.hero").Count));
        // The soldiers who are marching and those at home must add up to the number before.
        Assert.Equal(soldiersAtHome - march.GetSubJsonTreeList("formation.soldier").Sum(kind => kind.GetInt("v")),
            CountSoldiersAtHome());
        WaitFor(() => LineMgr.instance!.GetLine(march.GetString("marchId")) != null);

        // The list of marches can be opened from the page of a hero who is away.
        UIHero.Show("H21", null, false);
        // The list opens above the hero's page, and GoTo has to close that page as well to uncover
        // the map.
        UIMarchInfo.ShowUI();
        Tap("MarchInfoUI", "GoTo");
        WaitFor(() => !Screens.IsUIActive("HeroUI"));
        UIMarchInfo.ShowUI();
        Tap("MarchInfoUI", "Accelerate");
        Tap("SpeedMarchUI", "MARCH2/BuyBtn");
        // Compares the new entry with the one fetched earlier. This works only because an update
        // puts another object into the queue and leaves the one in march as it was.
        WaitFor(() => World.marchQueueList[0].GetInt("eTime") < march.GetInt("eTime"));
        Assert.Equal("", GlobalManager.main_actor!.GetHallowrController().FreeItemId);
        Tap("SpeedMarchUI", "btnBack");
        Tap("MarchUseItemUI", "UseItem");
        // The entry disappears once the army is home, so only then can the full number of soldiers
        // be expected.
        WaitFor(() => World.marchQueueList.Count == 0);
        Assert.Equal((soldiersAtHome, 1), (CountSoldiersAtHome(), Store.GetInt("lord.lordState")));
    }

    [Fact]
    public void A_player_hunts_a_monster_for_energy_and_reads_the_report()
    {
        TapCellAndCountSoldiersAtHome(MAP_TP.NPC, "WorldMonsterUI");
        Tap("WorldMonsterUI", "Hunting");
        Tap(ArmyScreen, "EmojiBtn");
        Tap("MarchEmojiUI", "emojis/3");
        Tap("MarchEmojiUI", "OK");
        Tap(ArmyScreen, "BattleBtn");
        // The parts of a tuple are evaluated from left to right, so the energy is read only after
        // the march has arrived in the queue.
        Assert.Equal((11, "3", 95),
            (WaitForMarch().GetInt("marchTp"), WaitForMarch().GetString("emoji"), Store.GetInt("a_power")));

        // The army has to reach the monster and fight first, hence the longer limit. The message
        // may not exist yet, so a missing label just means waiting on.
        WaitFor(() => Screens.GetUI("AutoHiddenMessageUI").FindWidget<Label>("xlist/2/Label")?.Text
            == Localization.Get("report_monster_killed_title"), 180);
        var mail = GlobalManager.main_actor!.Need<ZubEmailController>();
        WaitFor(() => mail.GetMailRedNumByType(MailTab.FindByType(MailTab.Battle).RedType) == 1, 180);
        UIEmailMain.Show();
        Tap("EmailMainUI", "BattleEmail");
        // The subject is only a label inside a row, and the click has to go to the button around
        // it.
        PointerEvents.Current.ClickOn(WaitForWidget("EmailUI", "subject").GetComponentInParent<Button>()!.Object);
        Assert.Equal(2, WaitForWidget("ReadLetterEmailUI", "sides").Need<XList>().Count());
    }

    [Fact]
    public void A_player_attacks_and_scouts_a_castle_and_is_warned_of_war_fever_once()
    {
        TapCellAndCountSoldiersAtHome(MAP_TP.CITY, "PlayerCastleUI");
        // The first attack brings up the warning, which has to be confirmed before the army screen
        // opens.
        Tap("PlayerCastleUI", "AttachBtn");
        Tap("WarFeverUI", "checkbox");
        Tap("WarFeverUI", "btn_confirm");
        Tap(ArmyScreen, "SelectSoldier");
        Tap(ArmyScreen, "BattleBtn");
        WaitFor(() => World.GetMarchInfoByType(MARCH_TP.MARCH_TP_ATK_PLAYER) != null);
        Assert.True(GlobalManager.main_actor!.GetZubBuffController().IsWarFeverState());

        // War fever is now active, so the scout button must lead straight to the scouting screen.
        // If the warning came again, the next tap would wait for WorldScoutUI in vain.
        UIPlayerCastle.Show(ShowCell(MAP_TP.CITY));
        Tap("PlayerCastleUI", "ScoutBtn");
        Tap("WorldScoutUI", "ScoutBtn");
        WaitFor(() => World.GetMarchInfoByType(MARCH_TP.MARCH_TP_SCOUT) != null);
    }

    [Fact]
    public void A_recalled_army_is_home_after_a_lost_connection()
    {
        EnterMap();
        var (soldiersAtHome, freeCell) =
            (CountSoldiersAtHome(), World.FindNearestRes(EnumKingdom.TYPE_SPACE, ResType.ALL, null, 0, false)!);
        Assert.NotEmpty(Store.GetSubJsonTreeList("groupBuildView.flag"));
        UIMapBlockInfo.Show(1, freeCell.GetInt("x"), freeCell.GetInt("y"));
        Tap("MapBlockInfoUI", "Btn");
        Tap(ArmyScreen, "SelectSoldier");
        Tap(ArmyScreen, "BattleBtn");
        // Keeps the id, because the queue's entry may be gone by the time it is needed.
        var id = WaitForMarch().GetString("marchId");

        World.ReqMarchRecall(id, "RECALL");
        // The march is either on its way back or, if it was very close, already home and no longer
        // known.
        WaitFor(() => World.GetMarchInfo(id)?.GetInt("marchTo") is null or (int)MarchTo.MARCH_TO_BACK);
        StopServer();
        RestartServer();

        // Waits for both conditions together, because the queue and the soldiers needn't be
        // updated in the same message after the reconnection.
        WaitFor(() => World.marchQueueList.Count == 0 && CountSoldiersAtHome() == soldiersAtHome);
    }

    [Fact]
    public void Tapping_again_while_the_server_is_slow_buys_no_second_teleport()
    {
        EnterMap();
        var diamonds = Store.GetInt("user_info.score.D");
        // Brings the stock to exactly one, whatever it was: with three owned, the change is 1 - 3
        // = -2.
        InTransaction(static tx => tx.GetPlayer(1).ChangeGoods(Teleport, 1 - tx.GetPlayer(1).GetOwnedAmount(Teleport)));
        WaitFor(static () => Store.GetInt("bagView.item_list." + Teleport) == 1);
        UIResetLordGenius.Show(Teleport, Teleport, null);
        // The delay of three seconds keeps the first order open while the second tap arrives.
        Faults.AddSocketFault(ZubMsgNo.REQ_MOVE_CITY_RAND_POS, new Fault.SlowReply(TimeSpan.FromSeconds(3)));
        Tap("ResetLordGeniusUI", "ResetBtn");
        Tap("ResetLordGeniusUI", "ResetBtn");
        WaitFor(static () => !Screens.IsUIActive("ResetLordGeniusUI"));
        // An order still under way could change the stock after the check, so the test waits until
        // none is pending.
        WaitFor(static () => !GlobalManager.main_actor!.Need<ZubSocketController>().IsOrderPending(Teleport));
        // Asks the server's data rather than the client's: the one item is used up, and no
        // diamonds were spent on another.
        Assert.Equal((0, diamonds), (InTransaction(static tx => (int)tx.GetPlayer(1).GetOwnedAmount(Teleport)),
            InTransaction(static tx => (int)tx.GetPlayer(1).GetOwnedAmount("D"))));
    }

    /// <summary>
    /// Adds up all kinds of soldiers and skips values that aren't objects.
    /// </summary>
    private static int CountSoldiersAtHome() =>
        Store.GetSubJsonTree("soldier_list")!.Values.OfType<JsonTree>().Sum(kind => kind.GetInt("curnum"));

    /// <summary>
    /// Returns the first march in the queue, so it suits tests that have a single march under way.
    /// </summary>
    private JsonTree WaitForMarch()
    {
        WaitFor(() => World.marchQueueList.Count > 0);
        return World.marchQueueList[0];
    }

    /// <summary>Opens the map, taps a cell of the given kind, and returns the number of soldiers at home.</summary>
    private int TapCellAndCountSoldiersAtHome(MAP_TP kind, string panel)
    {
        // The map has to be loaded first, because ShowCell looks for castles among the loaded
        // cells.
        EnterMap();
        var cell = ShowCell(kind);
        TapMarker(cell.GetInt("x"), cell.GetInt("y"), panel);
        return CountSoldiersAtHome();
    }

    /// <summary>
    /// Moves the map to a cell of the given kind and returns the cell: a castle outside the player's alliance, a
    /// monster of level 1, or a field of level 8, which is far enough away for the test to give orders during the
    /// march.
    /// </summary>
    private JsonTree ShowCell(MAP_TP kind)
    {
        // Castles are taken from the cells already loaded, and First throws if there is no foreign
        // one. For other kinds the cell stays null, and the server is asked for it below.
        var cell = kind != MAP_TP.CITY ? null : World.mapGridList.Values.First(cell =>
            cell.GetInt("tp") == (int)kind && cell.GetString("gid") != Store.GetString("group.gid"));
        if (cell == null)
            World.GetSearchResPos((int)kind, kind == MAP_TP.NPC ? 1 : 8, 1,
                reply => cell = reply.GetSubJsonTree("pos"));
        // The reply sets the captured variable later, so the coordinates can't be read before
        // this.
        WaitFor(() => cell != null);
        UIWorldMap.ShowAndMove(cell!.GetInt("x"), cell.GetInt("y"), false, 0, null, null, true);
        // Moving the map requests the new area, and the cell can be tapped only after it has
        // arrived.
        WaitFor(() => World.GetMapGridData(1, cell.GetInt("x"), cell.GetInt("y")) != null);
        Host.Run(1);
        return cell;
    }
}
