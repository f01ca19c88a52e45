namespace Movra.Engine;

/// <summary>Queues calls from other threads and runs them in order at the start of the next frame.</summary>
public sealed class MainThreadQueue
{
    private readonly Lock _lock = new();
    private readonly ManualResetEventSlim _hasCalls = new(initialState: false, spinCount: 0);
    private List<Action> _waiting = [];
    private List<Action> _running = [];

    public void Post(Action call)
    {
        lock (_lock)
        {
            _waiting.Add(call);
            _hasCalls.Set();
        }
    }

    /// <summary>Waits until a call is in the queue. Returns false if none arrives within the given time.</summary>
    public bool Wait(TimeSpan timeout) => _hasCalls.Wait(timeout);

    /// <summary>Runs all waiting calls. Called at the start of each frame.</summary>
    public void Drain()
    {
        lock (_lock)
        {
            if (_waiting.Count == 0)
                return;
            (_waiting, _running) = (_running, _waiting);
            _hasCalls.Reset();
        }
        foreach (var call in _running)
        {
            try
            {
                call();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        _running.Clear();
    }
}
