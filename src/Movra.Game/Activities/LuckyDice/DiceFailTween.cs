namespace Movra.Game;

/// <summary>The sign that appears after a failed throw: it drops into place and swings.</summary>
public class DiceFailTween : DiceBaseTween
{
    public Vector3 fallStartPos { get; set; } = new(0, 20, 0);

    public Vector3 fallEndPos { get; set; } = new(0, -69, 0);

    public float fallTime { get; set; } = 0.2f;

    public float rotateAngle { get; set; } = 8;

    public float rotateTime { get; set; } = 0.15f;

    public float rotateDelay { get; set; } = 0.05f;

    public override void Show(bool active, bool instant)
    {
        base.Show(active, instant);
        if (!active)
            return;
        Tween.StopAll(Object);
        (Transform.LocalPosition, Transform.LocalEulerAngles) = (instant ? fallEndPos : fallStartPos, Vector3.Zero);
        if (instant)
            return;
        Tween.LocalPosition(Object, fallEndPos, fallTime).Ease(Easing.Linear);
        Swing(-rotateAngle).Delay(rotateDelay).Then(() => Swing(rotateAngle));
    }

    private Tween Swing(float angle) =>
        Tween.RotateBy(Object, new Vector3(0, 0, angle), rotateTime).Ease(Easing.Linear).Repeat(2, pingPong: true);
}
