namespace Movra.Game;

/// <summary>
/// A coroutine with a result. It ends when it yields a <typeparamref name="T"/>, which becomes the result. To wait for
/// the result, yield <see cref="routineHandle"/>, then read <see cref="Error"/> and <see cref="Value"/>.
/// </summary>
public sealed class StepRoutine<T> : IDisposable
{
    // An asset may be loaded as a subclass of the requested type, so instances of subclasses count as results too.
    private static readonly bool s_acceptsSubclasses = typeof(Asset).IsAssignableFrom(typeof(T));

    private T? returnVal;
    private Exception? m_exception;

    internal StepRoutine(Component owner, IEnumerator routine) => routineHandle = owner.StartRoutine(Run(routine));

    public RoutineHandle? routineHandle { get; private set; }

    /// <summary>Whether the coroutine has ended: with a result, without a result or with an exception.</summary>
    public bool isOver { get; private set; }

    /// <summary>The result, or the default value if there is none.</summary>
    public T? Value => m_exception is null ? returnVal : default;

    /// <summary>The message of the exception that ended the coroutine, or null.</summary>
    public string? Error => m_exception?.Message;

    public void Dispose()
    {
        returnVal = default;
        routineHandle = null;
    }

    private static bool IsResult(object? value) => value is T && (s_acceptsSubclasses || value.GetType() == typeof(T));

    private IEnumerator Run(IEnumerator routine)
    {
        // Nested coroutines also run here, so that their exceptions are caught. Only the outermost coroutine yields the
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
            while (routines.TryPop(out var unfinished))
                (unfinished as IDisposable)?.Dispose();
        }
    }

    /// <summary>
    /// Advances the coroutine to the next value that the engine has to wait for. Returns false if the coroutine has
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
            m_exception = ex;
            GlobalManager.LogException(ex);
        }
        return false;
    }
}
