namespace Movra.Game;

/// <summary>
/// A step routine with a result: the first <typeparamref name="T"/> that it yields, which also ends it. To wait for it,
/// yield its <see cref="routineHandle"/>, then read <see cref="Error"/> and <see cref="Value"/>.
/// </summary>
public sealed class StepRoutine<T> : IDisposable
{
    // Assets come as classes of the engine's own below the one that is asked for.
    private static readonly bool s_takesDerived = typeof(Asset).IsAssignableFrom(typeof(T));

    private T? returnVal;
    private Exception? e;

    internal StepRoutine(Component owner, IEnumerator routine) => routineHandle = owner.StartRoutine(Run(routine));

    public RoutineHandle? routineHandle { get; private set; }

    /// <summary>True once the routine has ended, whether with a result, without one or with an exception.</summary>
    public bool isOver { get; private set; }

    /// <summary>The result; nothing when there is none.</summary>
    public T? Value => e is null ? returnVal : default;

    /// <summary>The message of the exception that ended the routine, or null.</summary>
    public string? Error => e?.Message;

    public void Dispose()
    {
        returnVal = default;
        routineHandle = null;
    }

    private static bool IsResult(object? value) => value is T && (s_takesDerived || value.GetType() == typeof(T));

    private IEnumerator Run(IEnumerator routine)
    {
        // Routines within the routine run here too, so that their exceptions are caught; only the outermost yields the
        // result.
        var calls = new Stack<IEnumerator>([routine]);
        try
        {
            while (TryStep(calls, out var yielded))
                yield return yielded;
            isOver = true;
        }
        finally
        {
            while (calls.TryPop(out var call))
                (call as IDisposable)?.Dispose();
        }
    }

    /// <summary>Advances to the next value that has to be waited for; false when all is over.</summary>
    private bool TryStep(Stack<IEnumerator> calls, out object? yielded)
    {
        yielded = null;
        try
        {
            while (calls.TryPeek(out var call))
            {
                if (!call.MoveNext())
                {
                    calls.Pop();
                    continue;
                }
                yielded = call.Current;
                if (calls.Count == 1 && IsResult(yielded))
                {
                    returnVal = (T)yielded!;
                    return false;
                }
                if (yielded is not IEnumerator inner || yielded is IOperation)
                    return true;
                calls.Push(inner);
            }
        }
        catch (Exception ex)
        {
            e = ex;
            GlobalManager.LogException(ex);
        }
        return false;
    }
}
