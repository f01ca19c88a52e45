namespace Movra.Game;

/// <summary>
/// A step routine with a result: the first <typeparamref name="T"/> that it yields, which also ends it. To wait for it,
/// yield its <see cref="routineHandle"/>, then read <see cref="Error"/> and <see cref="Value"/>.
/// </summary>
public sealed class StepRoutine<T> : IDisposable
{
    // Assets may be loaded as subclasses of the requested type, so these count as results too.
    private static readonly bool s_takesDerived = typeof(Asset).IsAssignableFrom(typeof(T));

    private T? returnVal;
    private Exception? e;

    internal StepRoutine(Component owner, IEnumerator routine) => routineHandle = owner.StartRoutine(Run(routine));

    public RoutineHandle? routineHandle { get; private set; }

    /// <summary>Whether the routine has ended, with a result, without one or with an exception.</summary>
    public bool isOver { get; private set; }

    /// <summary>The result, or the default value if there is none.</summary>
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
        // Nested routines run here too, so that their exceptions are caught. Only the outermost routine yields the
        // result.
        // result.
        var routines = new Stack<IEnumerator>([routine]);
        try
        {
            while (TryStep(routines, out var yielded))
                yield return yielded;
            isOver = true;
        }
        finally
        {
            while (routines.TryPop(out var call))
                (call as IDisposable)?.Dispose();
        }
    }

    /// <summary>
    /// Advances the routine to the next value that the engine has to wait for. Returns false once the routine has
    /// ended.
    /// </summary>
    private bool TryStep(Stack<IEnumerator> routines, out object? yielded)
    {
        yielded = null;
        try
        {
            while (routines.TryPeek(out var routine))
            {
                if (!routine.MoveNext())
                {
                    routines.Pop();
                    continue;
                }
                yielded = routine.Current;
                if (routines.Count == 1 && IsResult(yielded))
                {
                    returnVal = (T)yielded!;
                    return false;
                }
                if (yielded is not IEnumerator inner || yielded is IOperation)
                    return true;
                routines.Push(inner);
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
