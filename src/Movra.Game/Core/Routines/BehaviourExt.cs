namespace Movra.Game;

public static class BehaviourExt
{
    /// <summary>Runs a coroutine that has a result: the first <typeparamref name="T"/> that it yields.</summary>
    public static StepRoutine<T> StartStepRoutine<T>(this Component owner, IEnumerator routine) => new(owner, routine);

    /// <summary>
    /// Runs several coroutines in parallel until all have ended or one has thrown an exception. Each coroutine is
    /// advanced once per frame. What it yields is ignored, so it can't wait by yielding a delay.
    /// </summary>
    public static IEnumerator WaitMulti(this Component owner, IEnumerable<IEnumerator> routines)
    {
        var running = new List<IEnumerator>(routines);
        while (TryAdvance(running))
            yield return null;
    }

    private static bool TryAdvance(List<IEnumerator> running)
    {
        try
        {
            for (var i = running.Count - 1; i >= 0; i--)
                if (!running[i].MoveNext())
                    running.RemoveAt(i);
            return running.Count > 0;
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            return false;
        }
    }
}
