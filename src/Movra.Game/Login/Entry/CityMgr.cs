/*
 * Runs the loading of a signed-in player as one chain: two server requests, the creation of the
 * player's object, the socket login and the change to the city. Each step waits for the one before
 * it, and after each wait up to the socket login the chain checks whether a newer load has
 * started. Failed requests and a failed creation are announced with the Login_Process_Break event.
 */
namespace Movra.Game;

/// <summary>Loads the data of a player who has signed in, and enters the city.</summary>
public class CityMgr : XSmartBehaviour
{
    /// <summary>
    /// False until one load has run to its end, so the first load skips OnReInitPaySDK and later
    /// ones call it.
    /// </summary>
    private bool reNeedInitPaySDK;
    private int m_lastLoadNumber;

    public static CityMgr instance { get; private set; } = null!;

    /// <summary>
    /// Fetches the player's data, creates the player's object and enters the city. A new call replaces one that is
    /// still running.
    /// </summary>
    /// <param name="lordID">The id of the character that represents a new player's lord.</param>
    public IEnumerator MainActorLogin(string lordID)
    {
        // Marks this load as the latest. If a second call raises the number to 2 while the first,
        // holding 1, waits for a reply, the first finds 1 != 2 at its next check and stops.
        var loadNumber = ++m_lastLoadNumber;
        Log.Info("main actor login start");
        var playerRequest = Request("IndexAction.run", JsonTree.Create("lord", lordID));
        yield return playerRequest.routineHandle;
        // A request that ended without a value also stops the load, and no failure event is fired
        // for it.
        if (loadNumber != m_lastLoadNumber || playerRequest.Value is not { } playerReply)
            yield break;
        if (playerReply.error != "ok")
        {
            ReportFailure("IndexAction.run", playerReply);
            yield break;
        }
        var extraRequest = Request("CombienAction.run", new JsonTree());
        yield return extraRequest.routineHandle;
        if (loadNumber != m_lastLoadNumber || extraRequest.Value is not { } extraReply)
            yield break;
        if (extraReply.error != "ok")
        {
            ReportFailure("CombienAction.run", extraReply);
            yield break;
        }
        var data = playerReply.res;
        // Merged before the player is created, because CreateMainPlayer and InitPlayer both read
        // the combined data.
        data.Merge(extraReply.res);
        Log.Info("main actor login success");
        var clock = TimeMgr.instance;
        clock.ServerTimeZone = data.GetInt("server_timezone");
        // A time zone of 8 gives an offset of 480, and -5 gives -300.
        clock.utcOffsetServer = clock.ServerTimeZone * 60;
        Log.Info("server utc offset :" + clock.utcOffsetServer);

        var creation = this.StartStepRoutine<SceneObject>(ObjectBuilder.CreateMainPlayer(data));
        yield return creation.routineHandle;
        // A load that has been replaced doesn't report its error, since a newer one is already
        // running.
        if (creation.Error is { } error && loadNumber == m_lastLoadNumber)
            ReportFailure("main_actor", new ReqResult(error, JsonTree.Empty));
        if (loadNumber != m_lastLoadNumber || creation.Value is not { } actor || actor == null)
            yield break;
        InitPlayer(actor, data);

        // Run on the player's object, so that the wait for its socket ends when the object is destroyed.
        var login = actor.Need<WorldLoginController>();
        var socketLogin = login.StartStepRoutine<string>(login.LoginCheck(null));
        yield return socketLogin.routineHandle;
        // A socket error ends the load before the city is entered, without a call to ReportFailure
        // here.
        if (loadNumber != m_lastLoadNumber || actor == null || socketLogin.Error != null)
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

    /// <summary>
    /// Starts the change and returns without waiting. Code that must know when the city is ready
    /// should yield EnterCityAsync instead.
    /// </summary>
    public void EnterCity() => StartRoutine(EnterCityAsync(new JsonTree()));

    /// <summary>Enters the city. The routine ends when the city is ready.</summary>
    public IEnumerator EnterCityAsync(JsonTree cfg)
    {
        yield return GlobalManager.instance.GotoStateAsync("City", cfg);
    }

    protected override void OnCreated() => instance = this;

    /// <summary>
    /// Runs after the server's time zone is set and before the socket login starts.
    /// </summary>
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

    /// <summary>
    /// MainActorLogin compares the reply's error with "ok" and reports failures itself, so error
    /// replies have to come back to it.
    /// </summary>
    private StepRoutine<ReqResult> Request(string method, JsonTree form) =>
        this.StartStepRoutine<ReqResult>(
            GlobalManager.requestMgr.RequestAsync(method, form, isHandleError: true, isHandleNetError: true));
}
