namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Logs an exception that was caught.</summary>
    public static void LogException(Exception ex, JsonTree? ctx = null, bool isMainThread = true, bool activelyReport = false) =>
        Log.Exception(ex, ctx);

    public static void LogError(string error) => Log.Error(error);
}
