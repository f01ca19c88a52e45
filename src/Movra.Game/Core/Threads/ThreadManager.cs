namespace Movra.Game;

/// <summary>Runs actions on the thread pool or on the main thread, and reports their exceptions.</summary>
public static class ThreadManager
{
    public static void RunAsync(Action action) => RunAsync(static a => ((Action)a!)(), action);

    public static void RunAsync(Action<object?> action, object? state) => ThreadPool.QueueUserWorkItem(_ =>
    {
        try
        {
            action(state);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, isMainThread: false);
        }
    });

    /// <summary>
    /// Runs an action on the main thread in the next frame. Can be called from any thread. Actions run in the order of
    /// the calls.
    /// </summary>
    public static void RunOnMainThread(Action<object?> action, object? param = null)
    {
        // Does nothing if the game has ended, because background tasks may finish later than the game.
        if (!GameHost.IsRunning)
            return;
        GameHost.Current.MainThread.Post(() =>
        {
            try
            {
                action(param);
            }
            catch (Exception e)
            {
                GlobalManager.LogException(e);
            }
        });
    }
}
