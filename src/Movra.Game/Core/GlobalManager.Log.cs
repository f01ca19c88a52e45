namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Logs a caught exception and reports it to the server. This method never throws.</summary>
    /// <param name="ctx">Additional information for the report.</param>
    /// <param name="isMainThread">Whether the caller runs on the main thread. If false, no crash tags are set and no
    /// screen is opened.</param>
    /// <param name="activelyReport">Whether to send the report even if another exception was reported just
    /// before.</param>
    public static void LogException(Exception ex, JsonTree? ctx = null, bool isMainThread = true,
        bool activelyReport = false)
    {
        Log.Exception(ex);
        try
        {
            if (isMainThread && instance != null)
                SetCrashTags(ctx);
            if (isMainThread)
                ErrorReport.SendExceptionToServer(ex, ctx, activelyReport);
            else
                ThreadManager.RunOnMainThread(_ => ErrorReport.SendExceptionToServer(ex, ctx, activelyReport));
            if (isMainThread && UIMgr.instance != null && DebugSettings.IsOn)
                UIShowException.Show($"{ex}{ctx}");
        }
        catch (Exception reportException)
        {
            Log.Exception(reportException);
        }
    }

    public static void LogError(string error) => Log.Error(error);

    private static void SetCrashTags(JsonTree? ctx)
    {
        foreach (var (key, value) in new ExTags().tags)
            if (value != null)
                CrashReport.SetMetadata(key, $"{value}");
        CrashReport.SetMetadata("ctx", Secrets.Mask($"{ctx}"));
    }
}
