namespace Movra.Game;

/// <summary>Two halves of a curtain that gather at the sides.</summary>
public sealed class XCurtain : XUIBehaviour
{
    private const float Seconds = 0.8f;
    private const int ClosedWidth = 330, OpenWidth = 56;

    /// <summary>Closes, at once or in its time, and begins to open so many seconds from now.</summary>
    public void Play(bool closesAtOnce, float opensAt)
    {
        Tween.StopAll(Object);
        if (closesAtOnce)
            Spread(1);
        else
            Tween.Value(0, 1, Seconds, Spread, Object);
        Tween.Value(1, 0, Seconds, Spread, Object).Delay(opensAt);
    }

    public void Open()
    {
        Tween.StopAll(Object);
        Spread(0);
    }

    private void Spread(float share) =>
        xWidget<Widget>("leftHalf").Width = xWidget<Widget>("rightHalf").Width = (int)float.Lerp(OpenWidth,
            ClosedWidth, share);
}
