namespace Movra.Game;

/// <summary>Coroutines that run a callback at the end of a frame.</summary>
internal static class FrameCalls
{
    public static IEnumerator AtEndOfNextFrame(CsCallbackFunc callback)
    {
        yield return null;
        yield return Wait.EndOfFrame;
        callback(XEvent.Empty);
    }

    public static IEnumerator AtEndOfFrame(CsCallbackFunc callback)
    {
        yield return Wait.EndOfFrame;
        callback(XEvent.Empty);
    }
}
