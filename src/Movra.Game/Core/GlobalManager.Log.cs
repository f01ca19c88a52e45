namespace Movra.Game;

public sealed partial class GlobalManager
{
    /// <summary>Logs an exception that was caught.</summary>
    public static void LogException(Exception ex) => Log.Exception(ex);

    public static void LogError(string error) => Log.Error(error);
}
