namespace Movra.Game;

/// <summary>Tests a coroutine that waits for another one.</summary>
public sealed class testStepRoutine : Component
{
    protected override void OnStarted() => StartRoutine(Test());

    private static IEnumerator Test1()
    {
        yield return null;
    }

    private IEnumerator Test()
    {
        yield return StartRoutine(Test1());
        Log.Info("both routines have ended");
    }
}
