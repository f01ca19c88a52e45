namespace Movra.Game;

public static class BehaviourExt
{
    /// <summary>Runs a step routine whose first yielded <typeparamref name="T"/> is its result.</summary>
    public static StepRoutine<T> StartStepRoutine<T>(this Component owner, IEnumerator routine) => new(owner, routine);

    /// <summary>
    /// Advances several routines side by side, each once a frame whatever it yields, until all have ended. For routines
    /// that ask for their own progress.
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
