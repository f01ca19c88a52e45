using System.Numerics;

namespace Movra.Engine.Animation;

public sealed partial class Animator
{
    private readonly Dictionary<Clip, Part?[]> _bound = [];
    private readonly List<Part> _parts = [];

    /// <summary>Finds the parts while the model still stands as it was made.</summary>
    protected internal override void OnCreated()
    {
        foreach (var clip in Clips)
            _bound.TryAdd(clip, Bind(clip));
    }

    /// <summary>Notes how the model stands, so that the next clip can begin from there.</summary>
    private void KeepPose()
    {
        foreach (var part in _parts)
            if (!part.Transform.Object.IsDestroyed)
                (part.FromPosition, part.FromRotation, part.FromScale) =
                    (part.Transform.LocalPosition, part.Transform.LocalRotation, part.Transform.LocalScale);
    }

    private void Pose(Clip clip, float time)
    {
        if (!_bound.TryGetValue(clip, out var bound))
            _bound.Add(clip, bound = Bind(clip));
        foreach (var part in _parts)
            (part.Move, part.Turn, part.Scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        for (var i = 0; i < bound.Length; i++)
        {
            if (bound[i] is not { } part)
                continue;
            var track = clip.Tracks[i];
            part.Move = track.Move?.Evaluate(time) ?? Vector3.Zero;
            part.Turn = track.Rotation?.Evaluate(time)
                ?? (track.Turn is { } turn ? Rotations.FromEuler(turn.Evaluate(time)) : Quaternion.Identity);
            part.Scale = track.Scale?.Evaluate(time) ?? Vector3.One;
        }
        // Slow at both ends.
        var fade = _fade * _fade * (3 - 2 * _fade);
        foreach (var part in _parts)
            if (!part.Transform.Object.IsDestroyed)
                part.Apply(fade);
    }

    private Part?[] Bind(Clip clip)
    {
        var bound = new Part?[clip.Tracks.Count];
        for (var i = 0; i < bound.Length; i++)
        {
            if ((clip.Tracks[i].Target.Length == 0 ? Object : Object.FindDeep(clip.Tracks[i].Target)) is not { } target)
                continue;
            bound[i] = PartOf(target.Transform);
            bound[i]!.Notice(clip.Tracks[i]);
        }
        return bound;
    }

    private Part PartOf(Transform transform)
    {
        foreach (var known in _parts)
            if (known.Transform == transform)
                return known;
        var part = new Part(transform);
        _parts.Add(part);
        return part;
    }

    /// <summary>A moved part with how it stands at rest and how it stood when the clip began.</summary>
    private sealed class Part(Transform transform)
    {
        private readonly Vector3 _position = transform.LocalPosition;
        private readonly Quaternion _rotation = transform.LocalRotation;
        private readonly Vector3 _scale = transform.LocalScale;

        public Transform Transform => transform;

        public Vector3 FromPosition = transform.LocalPosition;
        public Quaternion FromRotation = transform.LocalRotation;
        public Vector3 FromScale = transform.LocalScale;
        public Vector3 Move;
        public Quaternion Turn;
        public Vector3 Scale;

        private bool _moves;
        private bool _turns;
        private bool _scales;

        /// <summary>What no clip changes is left to code.</summary>
        public void Notice(ClipTrack track) =>
            (_moves, _turns, _scales) = (
                _moves | track.Move != null, _turns | track.Turn != null | track.Rotation != null,
                _scales | track.Scale != null);

        public void Apply(float fade)
        {
            var rotation = _rotation * Turn;
            if (_moves)
                transform.LocalPosition = fade < 1
                    ? Vector3.Lerp(FromPosition, _position + Move, fade)
                    : _position + Move;
            if (_turns)
                transform.LocalRotation = fade < 1 ? Quaternion.Slerp(FromRotation, rotation, fade) : rotation;
            if (_scales)
                transform.LocalScale = fade < 1 ? Vector3.Lerp(FromScale, _scale * Scale, fade) : _scale * Scale;
        }
    }
}
