using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.World;

/// <summary>Sending armies by taps, with a real server.</summary>
public sealed class MarchFlowTests() : MapTapTest("""{"group": {"gid": "20", "status": 1}}""", stage: "mid")
{
    private const string SetUp = UISelectArmyToMarch.Screen, Teleport = "TRANSFER_RANDOM";

    [Fact]
    public void A_player_marks_a_field_sends_gatherers_with_a_preset_speeds_them_and_calls_them_back()
    {
        var home = TapCell(MAP_TP.RES, "WorldResourcesMineUI");
        Tap("WorldResourcesMineUI", "BookMark");
        Tap("WorldBookMarkUI", "SureBtn");
        WaitFor(() => Store.GetSubJsonTreeList("bookmark").Count == 1);

        Tap("WorldResourcesMineUI", "CollectBtn");
        Tap(SetUp, "SelectHero");
        Tap("SelectHeroToPlayUI", "SureBtn");
        Tap(SetUp, "SelectSoldier");
        Tap(SetUp, "PopupBtn");
        Tap(SetUp, "AddBtn");
        Tap("MessageBox", "btnList/0");
        WaitFor(() => Screens.GetUI(SetUp)!.GetWidget<Label>("ProfileId").Text.EndsWith('1'));
        var foretold = Screens.GetUI(SetUp)!.GetWidget<Label>("needTimeLbl").Text;
        Tap(SetUp, "BattleBtn");
        var march = Sent();
        Assert.Equal(foretold, $"{TimeSpan.FromSeconds(march.GetInt("eTime") - march.GetInt("sTime"))}");
        Assert.Equal((2, 3), (march.GetInt("formation.lord"), march.GetSubJsonTreeList("formation.hero").Count));
        Assert.Equal(home - march.GetSubJsonTreeList("formation.soldier").Sum(kind => kind.GetInt("v")), AtHome());
        WaitFor(() => LineMgr.instance!.GetLine(march.GetString("marchId")) != null);

        UIMarchInfo.ShowUI();
        Tap("MarchInfoUI", "Accelerate");
        Tap("SpeedMarchUI", "MARCH2/BuyBtn");
        WaitFor(() => World.marchQueueList[0].GetInt("eTime") < march.GetInt("eTime"));
        Tap("SpeedMarchUI", "btnBack");
        Tap("MarchUseItemUI", "UseItem");
        WaitFor(() => World.marchQueueList.Count == 0);
        Assert.Equal((home, 1), (AtHome(), Store.GetInt("lord.lordState")));
    }

    [Fact]
    public void A_player_hunts_a_monster_for_energy_and_reads_the_report()
    {
        TapCell(MAP_TP.NPC, "WorldMonsterUI");
        Tap("WorldMonsterUI", "Hunting");
        Tap(SetUp, "EmojiBtn");
        Tap("MarchEmojiUI", "emojis/3");
        Tap("MarchEmojiUI", "OK");
        Tap(SetUp, "BattleBtn");
        Assert.Equal((11, "3", 95), (Sent().GetInt("marchTp"), Sent().GetString("emoji"), Store.GetInt("a_power")));

        WaitFor(() => Screens.GetUI("AutoHiddenMessageUI").FindWidget<Label>("xlist/2/Label")?.Text
            == Localization.Get("report_monster_killed_title"), 180);
        var mail = GlobalManager.main_actor!.Need<ZubEmailController>();
        WaitFor(() => mail.GetMailRedNumByType(MailTab.Of(MailTab.Battle).RedType) == 1, 180);
        UIEmailMain.Show();
        Tap("EmailMainUI", "BattleEmail");
        PointerEvents.Current.ClickOn(WaitForWidget("EmailUI", "subject").GetComponentInParent<Button>()!.Object);
        Assert.Equal(2, WaitForWidget("ReadLetterEmailUI", "sides").Need<XList>().Count());
    }

    [Fact]
    public void A_player_attacks_and_scouts_a_castle_and_is_warned_of_war_fever_once()
    {
        TapCell(MAP_TP.CITY, "PlayerCastleUI");
        Tap("PlayerCastleUI", "AttachBtn");
        Tap("WarFeverUI", "checkbox");
        Tap("WarFeverUI", "btn_confirm");
        Tap(SetUp, "SelectSoldier");
        Tap(SetUp, "BattleBtn");
        WaitFor(() => World.GetMarchInfoByType(MARCH_TP.MARCH_TP_ATK_PLAYER) != null);
        Assert.True(GlobalManager.main_actor!.GetZubBuffController().IsWarFeverState());

        UIPlayerCastle.Show(Visit(MAP_TP.CITY));
        Tap("PlayerCastleUI", "ScoutBtn");
        Tap("WorldScoutUI", "ScoutBtn");
        WaitFor(() => World.GetMarchInfoByType(MARCH_TP.MARCH_TP_SCOUT) != null);
    }

    [Fact]
    public void A_player_camps_on_open_land_and_finds_the_army_home_after_a_lost_line()
    {
        EnterMap();
        var (home, free) = (AtHome(), World.FindNearestRes(EnumKingdom.TYPE_SPACE, ResType.ALL, null, 0, false)!);
        Assert.NotEmpty(Store.GetSubJsonTreeList("groupBuildView.flag"));
        UIMapBlockInfo.Show(1, free.GetInt("x"), free.GetInt("y"));
        Tap("MapBlockInfoUI", "Btn");
        Tap(SetUp, "SelectSoldier");
        Tap(SetUp, "BattleBtn");
        var id = Sent().GetString("marchId");

        World.ReqMarchRecall(id, "RECALL");
        WaitFor(() => World.GetMarchInfo(id)?.GetInt("marchTo") is null or (int)MarchTo.MARCH_TO_BACK);
        StopServer();
        RestartServer();

        WaitFor(() => World.marchQueueList.Count == 0 && AtHome() == home);
    }

    [Fact]
    public void Who_taps_again_while_the_server_is_slow_buys_no_second_move()
    {
        EnterMap();
        var diamonds = Store.GetInt("user_info.score.D");
        InTransaction(static tx => tx.PlayerOf(1).Change(Teleport, 1 - tx.PlayerOf(1).Owned(Teleport)));
        WaitFor(static () => Store.GetInt("bagView.item_list." + Teleport) == 1);
        UIResetLordGenius.Show(Teleport, Teleport, null);
        Faults.Socket(ZubMsgNo.REQ_MOVE_CITY_RAND_POS, new Fault.SlowReply(TimeSpan.FromSeconds(3)));
        Tap("ResetLordGeniusUI", "ResetBtn");
        Tap("ResetLordGeniusUI", "ResetBtn");
        WaitFor(static () => !Screens.IsUIActive("ResetLordGeniusUI"));
        WaitFor(static () => !GlobalManager.main_actor!.Need<ZubSocketController>().IsOrderPending(Teleport));
        Assert.Equal((0, diamonds), (InTransaction(static tx => (int)tx.PlayerOf(1).Owned(Teleport)),
            InTransaction(static tx => (int)tx.PlayerOf(1).Owned("D"))));
    }

    private static int AtHome() =>
        Store.GetSubJsonTree("soldier_list")!.Values.OfType<JsonTree>().Sum(kind => kind.GetInt("curnum"));

    private JsonTree Sent()
    {
        WaitFor(() => World.marchQueueList.Count > 0);
        return World.marchQueueList[0];
    }

    /// <summary>Gives the soldiers who are at home.</summary>
    private int TapCell(MAP_TP kind, string panel)
    {
        EnterMap();
        var cell = Visit(kind);
        TapMarker(cell.GetInt("x"), cell.GetInt("y"), panel);
        return AtHome();
    }

    /// <summary>
    /// Moves the map to an easy monster, to a field that is far enough for orders on the way, or to a stranger's
    /// castle.
    /// </summary>
    private JsonTree Visit(MAP_TP kind)
    {
        var cell = kind != MAP_TP.CITY ? null : World.mapGridList.Values.First(cell =>
            cell.GetInt("tp") == (int)kind && cell.GetString("gid") != Store.GetString("group.gid"));
        if (cell == null)
            World.GetSearchResPos((int)kind, kind == MAP_TP.NPC ? 1 : 8, 1,
                reply => cell = reply.GetSubJsonTree("pos"));
        WaitFor(() => cell != null);
        UIWorldMap.ShowAndMove(cell!.GetInt("x"), cell.GetInt("y"), false, 0, null, null, true);
        WaitFor(() => World.GetMapGridData(1, cell.GetInt("x"), cell.GetInt("y")) != null);
        Host.Run(1);
        return cell;
    }
}
