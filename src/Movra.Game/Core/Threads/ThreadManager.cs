namespace Movra.Game;

/// <summary>Hands work to the thread pool and its results back to the main thread.</summary>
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
    /// Queues a call for the next frame, from any thread. Calls run in the order in which they were queued.
    /// </summary>
    public static void RunOnMainThread(Action<object?> action, object? param = null)
    {
        // A worker may end after the game has.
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
