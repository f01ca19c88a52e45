namespace Movra.Game;

public static class BehaviourExt
{
    /// <summary>Runs a step routine. The first <typeparamref name="T"/> that it yields is its result.</summary>
    public static StepRoutine<T> StartStepRoutine<T>(this Component owner, IEnumerator routine) => new(owner, routine);

    /// <summary>
    /// Runs several routines in parallel until all have ended. Each advances once per frame, whatever it yields, so the
    /// routines have to check for themselves whether they can go on.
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
