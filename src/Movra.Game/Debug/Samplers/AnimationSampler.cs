namespace Movra.Game;

/// <summary>
/// Base class of tools that play an animation clip on a figure when keys are pressed. A second figure stands beside it
/// for comparison.
/// </summary>
public abstract class AnimationSampler : Component
{
    protected const float SecondsPerStep = 0.033f;
    protected const string AttachPoint = "AP_BCP_2";

    public string clip = "Attack1";

    /// <summary>The figure for comparison.</summary>
    public SceneObject? go;

    protected static InputState Keys => InputState.Current;

    protected Animator ClipPlayer => Object.NeedInChildren<Animator>();

    protected Clip Clip => ClipPlayer.FindClip(clip)!;

    protected static string Format(Vector3 point, string format = "F10") =>
        point.ToString(format, CultureInfo.InvariantCulture);

    protected static Vector3 AttachPointOf(SceneObject figure) => figure.Need(AttachPoint).Transform.Position;

    protected override void OnStarted()
    {
        ClipPlayer.IsManual = true;
        SetClipTime();
    }

    protected override void OnDisabled() => Object.GetComponentInChildren<Animator>()?.Stop();

    /// <summary>Moves the clip to a time, without blending from the previous pose.</summary>
    protected void SetClipTime(float time = 0)
    {
        ClipPlayer.Play(clip);
        ClipPlayer.Step(1);
        ClipPlayer.Time = time;
        ClipPlayer.Step(0);
    }
}
