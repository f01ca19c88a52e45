using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.World;

/// <summary>
/// Base of tests that fight wars on the map by tapping. Their clock only moves when a test advances it.
/// </summary>
public abstract class WarTest(string? runningEvent = null) : MapTapTest(stage: "late", runningEvent: runningEvent)
{
    protected const string ArmyScreen = UISelectArmyToMarch.Screen, WonderPanel = "WonderCastleUI";

    private readonly ManualClock _clock = new();

    protected override bool HasNpcActivity => false;

    protected static int Now => TimeMgr.instance.GetTimeStamp();

    protected static JsonTree Rally => World.massDic.Values.Single();

    public override void Dispose()
    {
        base.Dispose();
        _clock.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static int CountSoldiersAtHome() =>
        Store.GetSubJsonTree("soldier_list")!.Values.OfType<JsonTree>().Sum(kind => kind.GetInt("curnum"));

    protected static int CountRows(string screen, string list) => Screens.GetUI(screen)!.GetWidget<XList>(list).count;

    /// <summary>
    /// Starts a rally against a wonder and waits until four NPCs of the alliance have joined. Leaves the rally's screen
    /// open, and returns how many soldiers were at home before the rally.
    /// </summary>
    protected int StartRally(string wonderId)
    {
        var soldiers = CountSoldiersAtHome();
        TapWonder(wonderId);
        Tap(WonderPanel, "MassAttachBtn");
        AcceptWarFever("WorldRallySelectTimeUI");
        Tap("WorldRallySelectTimeUI", "TimeList/1");
        Tap("WorldRallySelectTimeUI", "OK");
        SendArmy();
        WaitFor(() => World.massDic.Count == 1);
        Assert.Equal(600, Rally.GetInt("publisher.lastTime"));
        Tap("UIMainUI", "UNION/Icon");
        Tap(UIStrongestUnion.Screen, "UnionWarTab");
        Tap(UIStrongestUnionWarInfo.Screen, "list/0");
        Advance(60, () => Screens.IsUIActive(UIRallyShow.Screen) && CountRows(UIRallyShow.Screen, "list") == 5);
        return soldiers;
    }

    protected void TapWonder(string id)
    {
        var row = WorldController.GetWonderCfg(id)!;
        TapCell(row.GetInt("pos.x"), row.GetInt("pos.y"), WonderPanel);
    }

    protected void TapCell(int x, int y, string panel)
    {
        UIWorldMap.ShowAndMove(x, y, false, 0, null, null, true);
        WaitFor(() => World.GetMapGridData(1, x, y) != null);
        Host.Run(1);
        TapMarker(x, y, panel);
    }

    /// <summary>
    /// Sends the given number of soldiers, or as many as possible if it is 0, and waits until the army has left.
    /// </summary>
    protected void SendArmy(int soldiers = 0)
    {
        var marchCount = World.marchQueueList.Count;
        AcceptWarFever(ArmyScreen);
        if (soldiers == 0)
            Tap(ArmyScreen, "SelectSoldier");
        else
            WaitForWidget(ArmyScreen, "list").Need<XList>()[0].Object.NeedInChildren<XNumSelectProcessBar>()
                .SetNum(soldiers);
        Tap(ArmyScreen, "BattleBtn");
        WaitFor(() => World.marchQueueList.Count == marchCount + 1);
    }

    /// <summary>Advances the clock until every army has arrived at its target or returned home.</summary>
    protected void WaitForArrival() => Advance(
        World.marchQueueList.Max(march => march.GetInt("eTime")) - Now + 1,
        () => World.marchQueueList.TrueForAll(march => new QueuedMarch(march).Phase == MarchTo.MARCH_TO_STAY));

    /// <summary>
    /// Confirms the warning about war fever, if it opens before the next screen. It only opens before the first attack.
    /// </summary>
    protected void AcceptWarFever(string nextScreen)
    {
        WaitFor(() => Screens.IsUIActive("WarFeverUI") || Screens.IsUIActive(nextScreen));
        if (!Screens.IsUIActive(nextScreen))
            Tap("WarFeverUI", "btn_confirm");
    }

    protected void Advance(double seconds, Func<bool> condition)
    {
        _clock.Advance(seconds);
        World.ReqMarchQueueData();
        WaitFor(condition);
    }
}
