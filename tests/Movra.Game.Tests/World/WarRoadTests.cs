/*
 * Plays rallies, reinforcements and restarts on the map with a clock of its own, which stands
 * still until Pass moves it. A test enters the map, starts a march by taps, and calls Pass with
 * the seconds left until the march's next end time. CallRally brings a test to the point where a
 * rally has five participants, and TapObelisk opens the wonder's panel. The outcome is read from
 * the client's store, its march lists and its open screens.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.World;

/// <summary>Rallies, reinforcements and wonders by taps, with a real server whose clock the test turns.</summary>
public sealed class WarRoadTests() : MapTapTest(stage: "late")
{
    private const string SetUp = UISelectArmyToMarch.Screen, Panel = "WonderCastleUI", Obelisk = "201";

    private readonly ManualClock _clock = new();

    protected override bool HasHabits => false;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>
    /// Single throws unless exactly one rally is known, so this may be read after the rally has
    /// arrived and before it is over.
    /// </summary>
    private static JsonTree Rally => World.massDic.Values.Single();

    public override void Dispose()
    {
        // The base class is shut down first, so that the clock outlives whatever still reads the
        // time there.
        base.Dispose();
        _clock.Dispose();
    }

    [Fact]
    public void A_leader_takes_a_wonder_with_a_rally_holds_it_and_finds_it_among_his_alliances()
    {
        EnterMap();
        var soldiers = CallRally();
        Tap(UIRallyShow.Screen, "Withdraw");
        // CallRally ended with five rows. One participant is sent away, and the other four are
        // found in the garrison later.
        WaitFor(() => Rows(UIRallyShow.Screen, "list") == 4);
        Screens.CloseUI(UIStrongestUnionWarInfo.Screen);
        Screens.CloseUI(UIStrongestUnion.Screen);

        // The end time is read twice because it changes its meaning: first it ends the gathering,
        // and after isGo has become 1 it ends the march.
        Pass(Rally.GetInt("publisher.endTime") - Now, () => Rally.GetInt("publisher.isGo") == 1);
        Pass(Rally.GetInt("publisher.endTime") - Now, () => World.rallyList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen));
        TapObelisk();
        Tap(Panel, "GarrisonDetailBtn");
        WaitFor(() => Screens.IsUIActive(UIWonderGarrison.Screen) && Rows(UIWonderGarrison.Screen, "list") == 4);
        // At least one of the leader's soldiers must be away, hence the upper bound of soldiers -
        // 1.
        Assert.InRange(AtHome(), 0, soldiers - 1);
        Tap(UIWonderGarrison.Screen, "Close");

        var diamonds = Store.GetInt("user_info.score.D");
        Pass(1200, () => Store.GetInt("user_info.score.D") == diamonds + 300 && Store.GetFloat("update_buff.10_R_yield") >= 0.1f);
        Tap("UIMainUI", "UNION/Icon");
        WaitFor(() => Store.GetSubJsonTreeList("group.wonder").Count == 2);
        Tap(UIStrongestUnion.Screen, "UnionWonder");
        Tap("StrongestUnionWonderUI_new_map", "xlist/1/btn");
        TapObelisk();
        Tap(Panel, "DetailBtn2");
        Tap("WonderDetailUI", "DetailBtn");
        WaitFor(() => Screens.IsUIActive("WonderRuleUI_new_map"));
    }

    [Fact]
    public void A_rally_comes_home_whole_when_the_server_restarts()
    {
        EnterMap();
        var soldiers = CallRally();

        StopServer();
        RestartServer();

        // The clock is not moved here: the restart alone must end the rally, empty the player's
        // queue and close the screen. The count at home then has to equal the one from before the
        // rally.
        WaitFor(() => World.rallyList.Count == 0 && World.marchQueueList.Count == 0 && !Screens.IsUIActive(UIRallyShow.Screen));
        WaitFor(() => AtHome() == soldiers);
    }

    [Fact]
    public void A_player_reinforces_an_ally_from_his_embassy_and_calls_the_soldiers_back()
    {
        EnterMap();
        var soldiers = AtHome();
        UISupportLegion.Show("24");
        Tap(UISupportLegion.Screen, "SupportBtn");
        Tap("StrongestUnionMemberUI", "ManagerBtn");
        // The screen opens before its limit is known, so the wait lasts until the label is neither
        // empty nor "0/0".
        WaitFor(() => Screens.IsUIActive(UIWorldSupportAlly.Screen)
            && Screens.GetUI(UIWorldSupportAlly.Screen).GetWidget<Label>("SupportLimit")!.Text is not ("" or "0/0"));
        Tap(UIWorldSupportAlly.Screen, "SupportBtn");
        Tap(SetUp, "SelectSoldier");
        Tap(SetUp, "BattleBtn");
        WaitFor(() => World.marchQueueList.Count == 1);

        Pass(World.marchQueueList[0].GetInt("eTime") - Now, () => new QueuedMarch(World.marchQueueList[0]).Leg == MarchTo.MARCH_TO_STAY);
        UIMarchInfo.ShowUI();
        Tap("MarchInfoUI", "FuncBtn");
        WaitFor(() => new QueuedMarch(World.marchQueueList[0]).Leg == MarchTo.MARCH_TO_BACK);
        // On the way back eTime stands for the return home, so the difference to Now is the rest
        // of the journey.
        Pass(World.marchQueueList[0].GetInt("eTime") - Now, () => AtHome() == soldiers);
    }

    [Fact]
    public void The_ancient_realm_is_announced_to_a_client_that_stays_signed_in()
    {
        EnterMap();
        Assert.False(World.IsAncientPreparationPeriod());
        Pass(2 * 86400, World.IsAncientPreparationPeriod);
        Assert.True(GlobalManager.main_actor!.GetFeatureController()!.CheckFeatureIsUnlock("ANCIENT2"));
        Pass(2 * 86400, () => !World.DonateView.IsEmpty);
    }

    /// <summary>
    /// Adds up curnum over the kinds of soldiers: kinds with 30 and 20 give 50. OfType skips
    /// entries that are not trees, and a store without soldier_list throws.
    /// </summary>
    private static int AtHome() => Store.GetSubJsonTree("soldier_list")!.Values.OfType<JsonTree>().Sum(kind => kind.GetInt("curnum"));

    private static int Rows(string screen, string list) => Screens.GetUI(screen).GetWidget<XList>(list)!.count;

    /// <summary>Ends on the rally's screen, with four allies; gives the soldiers who were at home before.</summary>
    private int CallRally()
    {
        // Counted before the army leaves, because callers compare the later numbers with the full
        // strength.
        var soldiers = AtHome();
        TapObelisk();
        Tap(Panel, "MassAttachBtn");
        Tap("WarFeverUI", "btn_confirm");
        Tap("WorldRallySelectTimeUI", "TimeList/1");
        Tap("WorldRallySelectTimeUI", "OK");
        Tap(SetUp, "SelectSoldier");
        Tap(SetUp, "BattleBtn");
        WaitFor(() => World.massDic.Count == 1);
        // The second choice in the list of times stands for 600 seconds. The callers' waits for
        // the end of the gathering build on it.
        Assert.Equal(600, Rally.GetInt("publisher.lastTime"));
        Tap("UIMainUI", "UNION/Icon");
        Tap(UIStrongestUnion.Screen, "UnionWarTab");
        Tap(UIStrongestUnionWarInfo.Screen, "list/0");
        // Sixty of the 600 seconds pass so that allies can join. Five rows are the player and four
        // others.
        Pass(60, () => Screens.IsUIActive(UIRallyShow.Screen) && Rows(UIRallyShow.Screen, "list") == 5);
        return soldiers;
    }

    private void TapObelisk()
    {
        var row = WorldController.GetWonderCfg(Obelisk)!;
        var (x, y) = (row.GetInt("pos.x"), row.GetInt("pos.y"));
        UIWorldMap.ShowAndMove(x, y, false, 0, null, null, true);
        // The marker can be tapped only when the map has the cell's data, so the wait comes after
        // the move. The client then runs for a moment before the tap.
        WaitFor(() => World.GetMapGridData(1, x, y) != null);
        Host.Run(1);
        TapMarker(x, y, Panel);
    }

    private void Pass(int seconds, Func<bool> outcome)
    {
        // The clock moves first, so that the marches requested next are already those of the new
        // time. The condition is awaited last, since the reply takes a while to arrive.
        _clock.Add(seconds);
        World.ReqMarchQueueData();
        WaitFor(outcome);
    }
}
