using System.Collections;

namespace Movra.Engine;

/// <summary>
/// A started coroutine, which is a method that continues over several frames. Another coroutine can yield this handle
/// to wait until this one has ended.
/// </summary>
public sealed class RoutineHandle : IOperation
{
    private readonly Stack<IEnumerator> _enumerators = new();
    private object? _waitingFor;
    private List<RoutineHandle>? _waiters;
    private double _deadline;
    private int _yieldedFrame;

    internal RoutineHandle(Component owner, IEnumerator routine)
    {
        Owner = owner;
        _enumerators.Push(routine);
    }

    /// <summary>Whether the coroutine has ended, was stopped or has failed.</summary>
    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        while (_enumerators.TryPop(out var enumerator))
            (enumerator as IDisposable)?.Dispose();
    }

    /// <summary>
    /// Immediately continues the coroutines that are waiting for this one, instead of in the next frame.
    /// </summary>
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

    /// <summary>Runs the coroutine until it has to wait again.</summary>
    internal void Advance(Clock clock)
    {
        try
        {
            while (!IsDone && _enumerators.TryPeek(out var enumerator))
            {
                if (!enumerator.MoveNext())
                {
                    if (!IsDone)
                    {
                        _enumerators.Pop();
                        (enumerator as IDisposable)?.Dispose();
                    }
                    continue;
                }
                if (IsDone)
                    return;
                if (enumerator.Current is IEnumerator inner and not IOperation)
                {
                    _enumerators.Push(inner);
                    continue;
                }
                _waitingFor = enumerator.Current;
                _yieldedFrame = clock.Frame;
                if (_waitingFor is Wait wait)
                    _deadline = wait.GetDeadline(clock);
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
