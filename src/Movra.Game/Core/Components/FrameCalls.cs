namespace Movra.Game;

/// <summary>Step routines that call back at the end of a frame.</summary>
internal static class FrameCalls
{
    public static IEnumerator Next(CsCallbackFunc f)
    {
        yield return null;
        yield return Wait.EndOfFrame;
        f(XEvent.Empty);
    }

    public static IEnumerator ThisFrame(CsCallbackFunc f)
    {
        yield return Wait.EndOfFrame;
        f(XEvent.Empty);
    }
}
