/*
 * Advances the sample game's clock without drawing until something has finished. RunToEnd starts a
 * coroutine and WaitForServer watches the client's busy flags, and both poll through WaitUntil,
 * which tests its condition, then plays one short step with Run, and repeats. A wait that lasts
 * too long ends in an exception that describes what the client was busy with.
 */
using System.Collections;
using System.Diagnostics;
using Movra.Engine.Drawing;
using Movra.Engine.Web;
using Movra.Game;

namespace Movra.Shot;

public sealed partial class SampleGame
{
    private const float FrameSeconds = 1 / 60f;

    private static readonly TimeSpan s_timeout = TimeSpan.FromMinutes(1);

    /// <summary>Runs the game for the given game time without drawing it.</summary>
    private void Run(float seconds)
    {
        SceneRenderer.Current.IsEnabled = false;
        // The step never exceeds the run: the 1/6000 s that WaitUntil requests during a request is
        // one step of that length, not a full frame.
        _host.Run(seconds, Math.Min(seconds, FrameSeconds));
        SceneRenderer.Current.IsEnabled = true;
    }

    /// <summary>Runs the game until a coroutine has ended, and returns its result.</summary>
    private T? RunToEnd<T>(IEnumerator routine) where T : class
    {
        var routineState = GlobalManager.instance.StartStepRoutine<T>(routine);
        WaitUntil(() => routineState.isOver);
        return routineState.Value;
    }

    /// <summary>
    /// Without a main actor, the last two patterns don't match null, so only a running request
    /// counts.
    /// </summary>
    private static bool IsServerAwaited => GlobalManager.requestMgr.isBusy
        || GlobalManager.main_actor?.GetComponent<ZubSocketController>() is { isSigningIn: true }
        || GlobalManager.main_actor?.FindWorldController() is { m_waitForMapData: true } or { isQueueAwaited: true };

    private void WaitForServer() => WaitUntil(static () => !IsServerAwaited);

    private void WaitUntil(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        for (var frames = 0; !condition(); frames++)
        {
            // This limit is real time, not game time, which hardly advances during a request.
            if (watch.Elapsed > s_timeout)
                throw new TimeoutException($"the game is still busy after a minute: {DescribeBusyState()}");
            // Nearly stops the game's clock during a request, because a slow machine would otherwise exceed the
            // client's timeouts.
            Run(GlobalManager.requestMgr.isBusy ? FrameSeconds / 100 : FrameSeconds);
            // The first ten passes only step the game. Later ones wait for network activity, but
            // only if some is outstanding, so a coroutine that just needs game time keeps getting
            // frames.
            if (frames >= 10 && (IsServerAwaited || WebService.Current.PendingCount > 0))
                WebService.Current.WaitForActivity();
        }
    }

    private static string DescribeBusyState()
    {
        var (requests, world) = (GlobalManager.requestMgr, GlobalManager.main_actor?.FindWorldController());
        return $"request {(requests.isBusy ? requests.curReq?.GetString("url") : "none")}, map {world?.m_waitForMapData}, "
            + $"queue {world?.isQueueAwaited}, socket {GlobalManager.main_actor?.GetComponent<ZubSocketController>()?.isConnected}, "
            + $"screen {UIMgr.instance.GetCurrentUI()?.uiName}";
    }
}
