using System.Numerics;

namespace Movra.Engine.Animation;

/// <summary>
/// Plays a timeline in game time. By default, it plays once and then restores the objects' original position, rotation
/// and scale.
/// </summary>
public sealed class TimelinePlayer : Component
{
    private readonly List<(Transform Target, Vector3 Position, Quaternion Rotation, Vector3 Scale)> _originalPoses = [];
    private SceneObject?[] _targets = [];

    /// <summary>Raised when the timeline has ended or was stopped.</summary>
    public event Action<TimelinePlayer>? Stopped;

    public Timeline? Timeline { get; set; }

    public bool PlaysOnStart { get; set; }

    /// <summary>Whether the timeline repeats.</summary>
    public bool IsLoop { get; set; }

    /// <summary>
    /// Whether the objects stay where the timeline leaves them instead of returning to where they were.
    /// </summary>
    public bool KeepsLastPose { get; set; }

    public bool IsPlaying { get; private set; }

    [NotInTemplate]
    public float Time { get; set; }

    /// <summary>Sets the object that a track moves, or the object that contains the moved part.</summary>
    public void Bind(int track, SceneObject? target)
    {
        if (track >= _targets.Length)
            Array.Resize(ref _targets, track + 1);
        _targets[track] = target;
    }

    /// <summary>
    /// Starts the timeline from the beginning. Without a timeline, <see cref="Stopped"/> is raised at once.
    /// </summary>
    public void Play()
    {
        if (IsPlaying)
            EndPlayback(keepsPose: false);
        (IsPlaying, Time) = (true, 0);
        for (var i = 0; i < Timeline?.Tracks.Count; i++)
            if (FindTarget(i) is { } t)
                _originalPoses.Add((t, t.LocalPosition, t.LocalRotation, t.LocalScale));
        if (Timeline == null)
            Stop();
        else
            Pose();
    }

    public void Stop()
    {
        if (!IsPlaying)
            return;
        EndPlayback(KeepsLastPose);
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
            if (FindTarget(i) is not { } target)
                continue;
            var track = Timeline.Tracks[i];
            if (track.Position is { } position)
                target.LocalPosition = position.Evaluate(Time);
            if (track.EulerAngles is { } eulerAngles)
                target.LocalEulerAngles = eulerAngles.Evaluate(Time);
            if (track.Scale is { } scale)
                target.LocalScale = scale.Evaluate(Time);
        }
    }

    private void EndPlayback(bool keepsPose)
    {
        IsPlaying = false;
        foreach (var (target, position, rotation, scale) in _originalPoses)
            if (!keepsPose && !target.Object.IsDestroyed)
                (target.LocalPosition, target.LocalRotation, target.LocalScale) = (position, rotation, scale);
        _originalPoses.Clear();
    }

    private Transform? FindTarget(int track)
    {
        var root = track < _targets.Length ? _targets[track] : null;
        if (root == null)
            return null;
        var path = Timeline!.Tracks[track].Target;
        return path.Length == 0 ? root.Transform : root.FindDeep(path)?.Transform;
    }
}
