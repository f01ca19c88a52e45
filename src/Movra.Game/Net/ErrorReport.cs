namespace Movra.Game;

/// <summary>
/// Sends the client's errors to the game server and to the device's crash reports, normally at most one a minute.
/// </summary>
public static class ErrorReport
{
    internal const float NeverReported = -Interval;

    private const float Interval = 60;

    /// <summary>The value of <see cref="Time.RealNow"/> when the last report was sent.</summary>
    internal static double errorTime { get; set; } = NeverReported;

    /// <summary>Reports an exception that has already been logged.</summary>
    /// <param name="activelyReport">Whether to send the report even if another was sent less than a minute ago.</param>
    public static void SendExceptionToServer(Exception ex, JsonTree? ctx, bool activelyReport) =>
        Send("except", ex.ToString(), ctx, activelyReport);

    /// <summary>Does nothing: plain errors are only logged, not reported.</summary>
    public static void SendErrorToServer(string error, JsonTree? ctx)
    {
    }

    /// <param name="type">The kind of report, such as "android_pay".</param>
    /// <param name="ctx">Details to include in the report.</param>
    public static void SendToServer(string type, string err_str, JsonTree? ctx, bool activelyReport)
    {
        if (GlobalManager.isQuitting)
            return;
        Log.Info($"__SendToServer{type},{Secrets.Mask(err_str)}");
        Send(type, err_str, ctx, activelyReport);
    }

    private static void Send(string type, string err_str, JsonTree? ctx, bool activelyReport)
    {
        if (GlobalManager.isQuitting || GlobalManager.requestMgr == null)
            return;
        var now = Time.RealNow;
        if (now - errorTime < Interval && !activelyReport)
            return;
        errorTime = now;
        var player = GlobalManager.main_actor is { IsDestroyed: false } actor ? actor : null;
        var report = Secrets.Mask(Describe(type, err_str, ctx, player).ToString());
        if (player is not null)
            Send(report, player);
        FirebaseMgr.instance.LogException(report);
    }

    private static JsonTree Describe(string type, string text, JsonTree? ctx, SceneObject? player)
    {
        var device = DeviceInfo.Current;
        var version = VersionNo.core_version_string;
        var report = JsonTree.Create(
            "type", type, "client", $"{device.Platform}_{device.Language}_{version}", "device", device.Model,
            "log", text, "ctx", ctx ?? JsonTree.Empty,
            "m", device.MemoryMegabytes, "d", device.Model, "v", version, "p", device.Platform,
            "nw", (int)device.Reachability);
        if (player?.FindMainActorController() is { isStarted: true } mainActor)
        {
            report["actor_id"] = mainActor.id;
            report["actor_uid"] = mainActor.uid;
            report["vip"] = mainActor.vip_level;
        }
        else if (player is not null)
        {
            report["actor_uid"] = player.FindPropController()?.GetString("lord.uidk");
        }
        return report;
    }

    private static void Send(string report, SceneObject player)
    {
        var uidk = player.FindPropController()?.GetString("lord.uidk") ?? "";
        var form = JsonTree.Create(
            "error_msg", report, "error_level", 1, "platform", XUtil.GetRefPlatform(),
            "uidk", uidk, "uid", uidk, "version", VersionNo.core_version_string);
        GlobalManager.requestMgr.Request(
            "ClientAction2.setClientData", form, null, showLoading: false, isHandleError: true, msg_block: false);
    }
}
