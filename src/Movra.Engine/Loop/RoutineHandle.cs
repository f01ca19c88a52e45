using System.Collections;

namespace Movra.Engine;

/// <summary>
/// A started step routine, which is a method that continues over several frames. Another routine can yield this handle
/// to wait until the routine has ended.
/// </summary>
public sealed class RoutineHandle : IOperation
{
    private readonly Stack<IEnumerator> _calls = new();
    private object? _waitingFor;
    private List<RoutineHandle>? _waiters;
    private double _deadline;
    private int _yieldedFrame;

    internal RoutineHandle(Component owner, IEnumerator routine)
    {
        Owner = owner;
        _calls.Push(routine);
    }

    /// <summary>Whether the routine has ended, was stopped or has failed.</summary>
    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        while (_calls.TryPop(out var call))
            (call as IDisposable)?.Dispose();
    }

    /// <summary>Continues the routines that wait for this one at once, instead of in the next frame.</summary>
    private void ResumeWaiters(Clock clock)
    {
        if (_waiters is null)
            return;
        foreach (var waiter in _waiters)
            if (!waiter.IsDone && ReferenceEquals(waiter._waitingFor, this))
                waiter.Advance(clock);
    }

    internal void TryResume(WaitPhase phase, Clock clock)
    {
        if (IsDone || !IsReady(phase, clock))
            return;
        Advance(clock);
    }

    /// <summary>Runs the routine until it has to wait again.</summary>
    internal void Advance(Clock clock)
    {
        try
        {
            while (!IsDone && _calls.TryPeek(out var call))
            {
                if (!call.MoveNext())
                {
                    if (!IsDone)
                    {
                        _calls.Pop();
                        (call as IDisposable)?.Dispose();
                    }
                    continue;
                }
                if (IsDone)
                    return;
                if (call.Current is IEnumerator inner and not IOperation)
                {
                    _calls.Push(inner);
                    continue;
                }
                _waitingFor = call.Current;
                _yieldedFrame = clock.Frame;
                if (_waitingFor is Wait wait)
                    _deadline = wait.Deadline(clock);
                else if (_waitingFor is RoutineHandle { IsDone: false } other)
                    (other._waiters ??= []).Add(this);
                return;
            }
            if (!IsDone)
            {
                IsDone = true;
                ResumeWaiters(clock);
            }
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
            Stop();
        }
    }

    private bool IsReady(WaitPhase phase, Clock clock) => _waitingFor switch
    {
        Wait wait => phase == wait.Phase
            && (phase != WaitPhase.Frame || (clock.Frame > _yieldedFrame && wait.IsOver(clock, _deadline))),
        IOperation operation => phase == WaitPhase.Frame && operation.IsDone,
        _ => phase == WaitPhase.Frame && clock.Frame > _yieldedFrame,
    };
}
