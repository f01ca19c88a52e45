using System.Collections;

namespace Movra.Engine;

/// <summary>Runs the active coroutines, in the order in which they were started.</summary>
public sealed class RoutineScheduler
{
    private readonly List<RoutineHandle> _routines = [];

    internal RoutineHandle Start(Component owner, IEnumerator routine)
    {
        var handle = new RoutineHandle(owner, routine);
        if (!owner.Object.ActiveInHierarchy || owner.IsDestroyed)
        {
            Log.Warning($"{owner} is inactive and can't start a routine");
            handle.Stop();
            return handle;
        }
        handle.Advance(GameHost.Current.Clock);
        if (!handle.IsDone)
            _routines.Add(handle);
        return handle;
    }

    internal void StopAll(Component owner)
    {
        // Reads the count only once, so that coroutines started by a stopped one keep running.
        for (int i = 0, count = _routines.Count; i < count; i++)
            if (ReferenceEquals(_routines[i].Owner, owner))
                _routines[i].Stop();
    }

    internal void Run(WaitPhase phase)
    {
        var clock = GameHost.Current.Clock;
        var count = _routines.Count;
        var ended = false;
        for (var i = 0; i < count; i++)
        {
            _routines[i].TryResume(phase, clock);
            ended |= _routines[i].IsDone;
        }
        if (ended)
            _routines.RemoveAll(static r => r.IsDone);
    }
}
