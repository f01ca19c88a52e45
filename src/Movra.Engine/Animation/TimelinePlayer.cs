using System.Numerics;

namespace Movra.Engine.Animation;

/// <summary>Plays a timeline once, on game time. At its end the objects stand again where they were.</summary>
public sealed class TimelinePlayer : Component
{
    private readonly List<(Transform Target, Vector3 Position, Quaternion Rotation, Vector3 Scale)> _rest = [];
    private SceneObject?[] _targets = [];

    /// <summary>The timeline has ended or was stopped.</summary>
    public event Action<TimelinePlayer>? Stopped;

    public Timeline? Timeline { get; set; }

    public bool PlaysOnStart { get; set; }

    /// <summary>Begins anew at its end.</summary>
    public bool IsLoop { get; set; }

    /// <summary>The objects stay as the end leaves them.</summary>
    public bool HoldsEnd { get; set; }

    public bool IsPlaying { get; private set; }

    [NotInTemplate]
    public float Time { get; set; }

    /// <summary>Says which object a track moves.</summary>
    public void Bind(int track, SceneObject? target)
    {
        if (track >= _targets.Length)
            Array.Resize(ref _targets, track + 1);
        _targets[track] = target;
    }

    /// <summary>Starts from the beginning. Without a timeline it ends at once.</summary>
    public void Play()
    {
        if (IsPlaying)
            Release(holds: false);
        (IsPlaying, Time) = (true, 0);
        for (var i = 0; i < Timeline?.Tracks.Count; i++)
            if (TargetOf(i) is { } t)
                _rest.Add((t, t.LocalPosition, t.LocalRotation, t.LocalScale));
        if (Timeline == null)
            Stop();
        else
            Pose();
    }

    public void Stop()
    {
        if (!IsPlaying)
            return;
        Release(HoldsEnd);
        Stopped?.Invoke(this);
    }

    protected internal override void OnStarted()
    {
        if (PlaysOnStart && !IsPlaying)
            Play();
    }

    protected internal override void OnFrame()
    {
        if (!IsPlaying || Timeline == null)
            return;
        Time += Engine.Time.Delta;
        if (IsLoop && Timeline.Length > 0)
            Time %= Timeline.Length;
        Pose();
        if (Time >= Timeline.Length)
            Stop();
    }

    protected internal override void OnDisabled() => Stop();

    private void Pose()
    {
        for (var i = 0; i < Timeline!.Tracks.Count; i++)
        {
            if (TargetOf(i) is not { } target)
                continue;
            var track = Timeline.Tracks[i];
            if (track.Move is { } move)
                target.LocalPosition = move.Evaluate(Time);
            if (track.Turn is { } turn)
                target.LocalEulerAngles = turn.Evaluate(Time);
            if (track.Scale is { } scale)
                target.LocalScale = scale.Evaluate(Time);
        }
    }

    private void Release(bool holds)
    {
        IsPlaying = false;
        foreach (var (target, position, rotation, scale) in _rest)
            if (!holds && !target.Object.IsDestroyed)
                (target.LocalPosition, target.LocalRotation, target.LocalScale) = (position, rotation, scale);
        _rest.Clear();
    }

    private Transform? TargetOf(int track)
    {
        var root = track < _targets.Length ? _targets[track] : null;
        if (root == null)
            return null;
        var path = Timeline!.Tracks[track].Target;
        return path.Length == 0 ? root.Transform : root.FindDeep(path)?.Transform;
    }
}
