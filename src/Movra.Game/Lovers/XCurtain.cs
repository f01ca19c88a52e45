namespace Movra.Game;

/// <summary>A curtain with two halves that open to the sides.</summary>
public sealed class XCurtain : XUIBehaviour
{
    private const float MoveSeconds = 0.8f;
    private const int ClosedWidth = 330, OpenWidth = 56;

    /// <summary>
    /// Closes the curtain, immediately or gradually, and starts to open it <paramref name="opensAt"/> seconds from now.
    /// </summary>
    public void Play(bool closesAtOnce, float opensAt)
    {
        Tween.StopAll(Object);
        if (closesAtOnce)
            SetClosedShare(1);
        else
            Tween.Value(0, 1, MoveSeconds, SetClosedShare, Object);
        Tween.Value(1, 0, MoveSeconds, SetClosedShare, Object).Delay(opensAt);
    }

    public void Open()
    {
        Tween.StopAll(Object);
        SetClosedShare(0);
    }

    private void SetClosedShare(float share) =>
        xWidget<Widget>("leftHalf").Width = xWidget<Widget>("rightHalf").Width = (int)float.Lerp(OpenWidth,
            ClosedWidth, share);
}
