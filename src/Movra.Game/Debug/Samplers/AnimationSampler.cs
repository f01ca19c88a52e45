namespace Movra.Game;

/// <summary>
/// Plays one clip of its object's animator under the keys' control, beside another figure to compare with.
/// </summary>
public abstract class AnimationSampler : Component
{
    protected const float Step = 0.033f;
    protected const string Point = "AP_BCP_2";

    public string clip = "Attack1";

    /// <summary>The figure that it is compared with.</summary>
    public SceneObject? go;

    protected static InputState Keys => InputState.Current;

    protected Animator Player => Object.NeedInChildren<Animator>();

    protected Clip Clip => Player.FindClip(clip)!;

    protected static string Format(Vector3 point, string format = "F10") =>
        point.ToString(format, CultureInfo.InvariantCulture);

    protected static Vector3 PointOf(SceneObject figure) => figure.Need(Point).Transform.Position;

    protected override void OnStarted()
    {
        Player.IsManual = true;
        Rewind();
    }

    protected override void OnDisabled() => Object.GetComponentInChildren<Animator>()?.Stop();

    /// <summary>Puts the clip at a time, with nothing left of the pose before.</summary>
    protected void Rewind(float time = 0)
    {
        Player.Play(clip);
        Player.Step(1);
        Player.Time = time;
        Player.Step(0);
    }
}
