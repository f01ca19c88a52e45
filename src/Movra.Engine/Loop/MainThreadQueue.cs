namespace Movra.Engine;

/// <summary>Calls handed over from other threads, run at the start of the next frame in order.</summary>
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

    /// <summary>Ends as soon as there is a call to run, or else, with false, after this time.</summary>
    public bool Wait(TimeSpan longest) => _hasCalls.Wait(longest);

    /// <summary>Runs what waits. A frame begins with it.</summary>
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
