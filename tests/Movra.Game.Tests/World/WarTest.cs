using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.World;

/// <summary>Base of tests of wars on the map, by taps. The test turns the clock and plays the other lords.</summary>
public abstract class WarTest(string? runningEvent = null) : MapTapTest(stage: "late", runningEvent: runningEvent)
{
    protected const string SetUp = UISelectArmyToMarch.Screen, Panel = "WonderCastleUI";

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

    protected static int AtHome() =>
        Store.GetSubJsonTree("soldier_list")!.Values.OfType<JsonTree>().Sum(kind => kind.GetInt("curnum"));

    protected static int Rows(string screen, string list) => Screens.GetUI(screen)!.GetWidget<XList>(list).count;

    /// <summary>Ends on the rally's screen, with four allies; gives the soldiers who were at home before.</summary>
    protected int CallRally(string wonder)
    {
        var soldiers = AtHome();
        TapWonder(wonder);
        Tap(Panel, "MassAttachBtn");
        AcceptWarFever("WorldRallySelectTimeUI");
        Tap("WorldRallySelectTimeUI", "TimeList/1");
        Tap("WorldRallySelectTimeUI", "OK");
        Send();
        WaitFor(() => World.massDic.Count == 1);
        Assert.Equal(600, Rally.GetInt("publisher.lastTime"));
        Tap("UIMainUI", "UNION/Icon");
        Tap(UIStrongestUnion.Screen, "UnionWarTab");
        Tap(UIStrongestUnionWarInfo.Screen, "list/0");
        Advance(60, () => Screens.IsUIActive(UIRallyShow.Screen) && Rows(UIRallyShow.Screen, "list") == 5);
        return soldiers;
    }

    protected void TapWonder(string id)
    {
        var row = WorldController.GetWonderCfg(id)!;
        TapCell(row.GetInt("pos.x"), row.GetInt("pos.y"), Panel);
    }

    protected void TapCell(int x, int y, string panel)
    {
        UIWorldMap.ShowAndMove(x, y, false, 0, null, null, true);
        WaitFor(() => World.GetMapGridData(1, x, y) != null);
        Host.Run(1);
        TapMarker(x, y, panel);
    }

    /// <summary>Sends some soldiers or as many as may go, and waits until they are on their way.</summary>
    protected void Send(int soldiers = 0)
    {
        var marches = World.marchQueueList.Count;
        AcceptWarFever(SetUp);
        if (soldiers == 0)
            Tap(SetUp, "SelectSoldier");
        else
            WaitForWidget(SetUp, "list").Need<XList>()[0].Object.NeedInChildren<XNumSelectProcessBar>()
                .SetNum(soldiers);
        Tap(SetUp, "BattleBtn");
        WaitFor(() => World.marchQueueList.Count == marches + 1);
    }

    /// <summary>Lets the player's armies that are out arrive, and those that return come home.</summary>
    protected void Arrive() => Advance(
        World.marchQueueList.Max(march => march.GetInt("eTime")) - Now + 1,
        () => World.marchQueueList.TrueForAll(march => new QueuedMarch(march).Phase == MarchTo.MARCH_TO_STAY));

    /// <summary>He is asked before the first attack only.</summary>
    protected void AcceptWarFever(string next)
    {
        WaitFor(() => Screens.IsUIActive("WarFeverUI") || Screens.IsUIActive(next));
        if (!Screens.IsUIActive(next))
            Tap("WarFeverUI", "btn_confirm");
    }

    protected void Advance(int seconds, Func<bool> outcome)
    {
        _clock.Advance(seconds);
        World.ReqMarchQueueData();
        WaitFor(outcome);
    }
}
