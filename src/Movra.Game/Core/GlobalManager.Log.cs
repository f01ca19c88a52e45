namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Logs an exception that was caught and reports it to the server. It never throws.</summary>
    /// <param name="ctx">What the report should tell besides.</param>
    /// <param name="isMainThread">False on any other thread: then neither crash tags nor screens are touched.</param>
    /// <param name="activelyReport">Reports it even if another exception was reported just before.</param>
    public static void LogException(Exception ex, JsonTree? ctx = null, bool isMainThread = true,
        bool activelyReport = false)
    {
        Log.Exception(ex);
        try
        {
            if (isMainThread && instance != null)
                TagCrashes(ctx);
            if (isMainThread)
                ErrorReport.SendExceptionToServer(ex, ctx, activelyReport);
            else
                ThreadManager.RunOnMainThread(_ => ErrorReport.SendExceptionToServer(ex, ctx, activelyReport));
            if (isMainThread && UIMgr.instance != null && DebugSettings.IsOn)
                UIShowException.Show($"{ex}{ctx}");
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    public static void LogError(string error) => Log.Error(error);

    private static void TagCrashes(JsonTree? ctx)
    {
        foreach (var (key, value) in new ExTags().tags)
            if (value != null)
                CrashReport.SetMetadata(key, $"{value}");
        CrashReport.SetMetadata("ctx", Secrets.Mask($"{ctx}"));
    }
}
