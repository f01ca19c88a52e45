using System.Numerics;

namespace Movra.Engine.Animation;

public sealed partial class Animator
{
    private readonly Dictionary<Clip, Part?[]> _partsByClip = [];
    private readonly List<Part> _parts = [];

    /// <summary>Finds the parts that each clip moves and records their rest pose, before any clip changes it.</summary>
    protected internal override void OnCreated()
    {
        foreach (var clip in Clips)
            _partsByClip.TryAdd(clip, Bind(clip));
    }

    /// <summary>Stores the current pose, from which the next clip fades in.</summary>
    private void StorePose()
    {
        foreach (var part in _parts)
            if (!part.Transform.Object.IsDestroyed)
                (part.FromPosition, part.FromRotation, part.FromScale) =
                    (part.Transform.LocalPosition, part.Transform.LocalRotation, part.Transform.LocalScale);
    }

    private void Pose(Clip clip, float time)
    {
        if (!_partsByClip.TryGetValue(clip, out var parts))
            _partsByClip.Add(clip, parts = Bind(clip));
        foreach (var part in _parts)
            (part.PositionOffset, part.RotationOffset, part.ScaleFactor) =
                (Vector3.Zero, Quaternion.Identity, Vector3.One);
        for (var i = 0; i < parts.Length; i++)
        {
            if (parts[i] is not { } part)
                continue;
            var track = clip.Tracks[i];
            part.PositionOffset = track.Position?.Evaluate(time) ?? Vector3.Zero;
            part.RotationOffset = track.Rotation?.Evaluate(time)
                ?? (track.EulerAngles is { } eulerAngles
                    ? Rotations.FromEuler(eulerAngles.Evaluate(time)) : Quaternion.Identity);
            part.ScaleFactor = track.Scale?.Evaluate(time) ?? Vector3.One;
        }
        // Smoothstep: the cross-fade starts and ends slowly.
        var fade = _fade * _fade * (3 - 2 * _fade);
        foreach (var part in _parts)
            if (!part.Transform.Object.IsDestroyed)
                part.Apply(fade);
    }

    private Part?[] Bind(Clip clip)
    {
        var parts = new Part?[clip.Tracks.Count];
        for (var i = 0; i < parts.Length; i++)
        {
            if ((clip.Tracks[i].Target.Length == 0 ? Object : Object.FindDeep(clip.Tracks[i].Target)) is not { } target)
                continue;
            parts[i] = FindOrAddPart(target.Transform);
            parts[i]!.AddTrack(clip.Tracks[i]);
        }
        return parts;
    }

    private Part FindOrAddPart(Transform transform)
    {
        foreach (var existing in _parts)
            if (existing.Transform == transform)
                return existing;
        var part = new Part(transform);
        _parts.Add(part);
        return part;
    }

    /// <summary>
    /// A part of the model that clips animate, with its rest pose and the pose it had when the current clip began.
    /// </summary>
    private sealed class Part(Transform transform)
    {
        private readonly Vector3 _restPosition = transform.LocalPosition;
        private readonly Quaternion _restRotation = transform.LocalRotation;
        private readonly Vector3 _restScale = transform.LocalScale;

        public Transform Transform => transform;

        public Vector3 FromPosition = transform.LocalPosition;
        public Quaternion FromRotation = transform.LocalRotation;
        public Vector3 FromScale = transform.LocalScale;
        public Vector3 PositionOffset;
        public Quaternion RotationOffset;
        public Vector3 ScaleFactor;

        private bool _changesPosition;
        private bool _changesRotation;
        private bool _changesScale;

        /// <summary>
        /// Records which of position, rotation and scale the track changes. The others are left to other code.
        /// </summary>
        public void AddTrack(ClipTrack track) =>
            (_changesPosition, _changesRotation, _changesScale) = (
                _changesPosition | track.Position != null,
                _changesRotation | track.EulerAngles != null | track.Rotation != null,
                _changesScale | track.Scale != null);

        public void Apply(float fade)
        {
            var rotation = _restRotation * RotationOffset;
            if (_changesPosition)
                transform.LocalPosition = fade < 1
                    ? Vector3.Lerp(FromPosition, _restPosition + PositionOffset, fade)
                    : _restPosition + PositionOffset;
            if (_changesRotation)
                transform.LocalRotation = fade < 1 ? Quaternion.Slerp(FromRotation, rotation, fade) : rotation;
            if (_changesScale)
                transform.LocalScale = fade < 1
                    ? Vector3.Lerp(FromScale, _restScale * ScaleFactor, fade) : _restScale * ScaleFactor;
        }
    }
}
