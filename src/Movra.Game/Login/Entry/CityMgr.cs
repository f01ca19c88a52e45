namespace Movra.Game;

/// <summary>Loads the player who has signed in, and enters the city.</summary>
public class CityMgr : XSmartBehaviour
{
    private bool reNeedInitPaySDK;
    private int m_loads;

    public static CityMgr instance { get; private set; } = null!;

    /// <summary>
    /// A step routine that asks the server for the player's data, makes the main actor and enters the city. A later one
    /// takes the place of one that is still under way.
    /// </summary>
    /// <param name="lordID">How the lord of a new player looks.</param>
    public IEnumerator MainActorLogin(string lordID)
    {
        var load = ++m_loads;
        Log.Info("main actor login start");
        var run = Request("IndexAction.run", JsonTree.Create("lord", lordID));
        yield return run.routineHandle;
        if (load != m_loads || run.Value is not { } player)
            yield break;
        if (player.error != "ok")
        {
            Break("IndexAction.run", player);
            yield break;
        }
        var more = Request("CombienAction.run", new JsonTree());
        yield return more.routineHandle;
        if (load != m_loads || more.Value is not { } rest)
            yield break;
        if (rest.error != "ok")
        {
            Break("CombienAction.run", rest);
            yield break;
        }
        var data = player.res;
        data.Merge(rest.res);
        Log.Info("main actor login success");
        var clock = TimeMgr.instance;
        clock.ServerTimeZone = data.GetInt("server_timezone");
        clock.utcOffsetServer = clock.ServerTimeZone * 60;
        Log.Info("server utc offset :" + clock.utcOffsetServer);

        var create = this.StartStepRoutine<SceneObject>(ObjectBuilder.CreateMainPlayer(data));
        yield return create.routineHandle;
        if (create.Error is { } fault && load == m_loads)
            Break("main_actor", new ReqResult(fault, JsonTree.Empty));
        if (load != m_loads || create.Value is not { } actor || actor == null)
            yield break;
        TakePlayer(actor, data);

        // On the actor: when that goes, nobody waits for its socket any more.
        var login = actor.Need<WorldLoginController>();
        var check = login.StartStepRoutine<string>(login.LoginCheck(null));
        yield return check.routineHandle;
        if (load != m_loads || actor == null || check.Error != null)
            yield break;
        yield return StartRoutine(EnterCityAsync(JsonTree.Create("init", true)));
        NextFrame(static _ => Log.Info("the city is on the screen"));
        HeroAssets.PreloadScreens();
        if (reNeedInitPaySDK)
        {
            UserPlatformMgr.instance.currentPayAdapter?.OnReInitPaySDK(
                XEvent.Create(CommonEventName.ReInitPaySDK, "msg", CommonEventName.ReInitPaySDK));
        }
        reNeedInitPaySDK = true;
    }

    public void EnterCity() => StartRoutine(EnterCityAsync(new JsonTree()));

    /// <summary>A step routine that ends when the city is ready.</summary>
    public IEnumerator EnterCityAsync(JsonTree cfg)
    {
        yield return GlobalManager.instance.GotoStateAsync("City", cfg);
    }

    protected override void OnCreated() => instance = this;

    private static void TakePlayer(SceneObject actor, JsonTree data)
    {
        var world = actor.GetWorldController();
        world.UpdateBigEventEndTime();
        world.UpdateAncientState();
        actor.GetCrossWarController().UpdateCrossWarState(false);
        actor.GetZubPropController().InitLoginProperty(data);
        actor.GetMainActorController().login_time = TimeMgr.instance.GetTimeStamp();
        AIHelpMgr.UpdateUserInfo();
    }

    private static void Break(string method, ReqResult result) => GlobalManager.instance.eventService.FireEvent(
        CommonEventName.Login_Process_Break,
        JsonTree.Create(
            "Method", method, "error", result.error, "msgPop", result.res.GetInt("msgPop"),
            "info", result.res.GetSubJsonTree("info")));

    private StepRoutine<ReqResult> Request(string method, JsonTree form) =>
        this.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync(method, form, isHandleError: true, isHandleNetError: true));
}
