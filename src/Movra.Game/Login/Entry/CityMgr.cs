namespace Movra.Game;

/// <summary>Loads the data of a player who has signed in, and enters the city.</summary>
public class CityMgr : XSmartBehaviour
{
    private bool reNeedInitPaySDK;
    private int m_lastLoad;

    public static CityMgr instance { get; private set; } = null!;

    /// <summary>
    /// A step routine that fetches the player's data, creates the player's object and enters the city. A new call
    /// replaces one that is still running.
    /// </summary>
    /// <param name="lordID">The id of the figure that a new player's lord gets.</param>
    public IEnumerator MainActorLogin(string lordID)
    {
        var loadNumber = ++m_lastLoad;
        Log.Info("main actor login start");
        var run = Request("IndexAction.run", JsonTree.Create("lord", lordID));
        yield return run.routineHandle;
        if (loadNumber != m_lastLoad || run.Value is not { } player)
            yield break;
        if (player.error != "ok")
        {
            ReportFailure("IndexAction.run", player);
            yield break;
        }
        var more = Request("CombienAction.run", new JsonTree());
        yield return more.routineHandle;
        if (loadNumber != m_lastLoad || more.Value is not { } rest)
            yield break;
        if (rest.error != "ok")
        {
            ReportFailure("CombienAction.run", rest);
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
        if (create.Error is { } error && loadNumber == m_lastLoad)
            ReportFailure("main_actor", new ReqResult(error, JsonTree.Empty));
        if (loadNumber != m_lastLoad || create.Value is not { } actor || actor == null)
            yield break;
        InitPlayer(actor, data);

        // Runs on the player's object, so that the wait for its socket ends when the object is destroyed.
        var login = actor.Need<WorldLoginController>();
        var check = login.StartStepRoutine<string>(login.LoginCheck(null));
        yield return check.routineHandle;
        if (loadNumber != m_lastLoad || actor == null || check.Error != null)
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

    /// <summary>A step routine that enters the city and ends when the city is ready.</summary>
    public IEnumerator EnterCityAsync(JsonTree cfg)
    {
        yield return GlobalManager.instance.GotoStateAsync("City", cfg);
    }

    protected override void OnCreated() => instance = this;

    private static void InitPlayer(SceneObject actor, JsonTree data)
    {
        var world = actor.GetWorldController();
        world.UpdateBigEventEndTime();
        world.UpdateAncientState();
        actor.GetCrossWarController().UpdateCrossWarState(false);
        actor.GetZubPropController().InitLoginProperty(data);
        actor.GetMainActorController().login_time = TimeMgr.instance.GetTimeStamp();
        AIHelpMgr.UpdateUserInfo();
    }

    private static void ReportFailure(string method, ReqResult result) => GlobalManager.instance.eventService.FireEvent(
        CommonEventName.Login_Process_Break,
        JsonTree.Create(
            "Method", method, "error", result.error, "msgPop", result.res.GetInt("msgPop"),
            "info", result.res.GetSubJsonTree("info")));

    private StepRoutine<ReqResult> Request(string method, JsonTree form) =>
        this.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync(method, form, isHandleError: true, isHandleNetError: true));
}
