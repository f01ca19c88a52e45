using System.Numerics;
using System.Runtime.CompilerServices;

namespace Movra.Engine;

/// <summary>
/// An object's position, rotation and scale. The world is left-handed: x points right, y up, and z away from the
/// viewer. Euler angles are in degrees and are applied about z, then x, then y.
/// </summary>
public sealed class Transform
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private Matrix4x4 _worldToLocal = Matrix4x4.Identity;
    private Quaternion _rotation = Quaternion.Identity;
    private bool _isOutdated;
    private bool _isInverseOutdated;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    public Transform? Parent => Object.Parent is { } parent ? parent.Transform : null;

    /// <summary>
    /// Increases when the world transform changes. To detect changes, remember this number each time you read the
    /// transform.
    /// </summary>
    public int Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            if (_localPosition == value)
                return;
            _localPosition = value;
            Invalidate();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation == value)
                return;
            _localRotation = value;
            Invalidate();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale == value)
                return;
            _localScale = value;
            Invalidate();
        }
    }

    public Vector3 LocalEulerAngles
    {
        get => Rotations.ToEuler(_localRotation);
        set => LocalRotation = Rotations.FromEuler(value);
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return _localToWorld.Translation;
        }
        set => LocalPosition = Parent is { } parent ? parent.InverseTransformPoint(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return _rotation;
        }
        set => LocalRotation = Parent is { } parent
            ? Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value)
            : value;
    }

    public Vector3 EulerAngles
    {
        get => Rotations.ToEuler(Rotation);
        set => Rotation = Rotations.FromEuler(value);
    }

    /// <summary>
    /// The product of the object's scale and those of its ancestors. It is only approximate if any of them is rotated.
    /// </summary>
    public Vector3 WorldScale
    {
        get
        {
            var scale = _localScale;
            for (var p = Parent; p != null; p = p.Parent)
                scale *= p._localScale;
            return scale;
        }
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Rotations.LookRotation(value, Vector3.UnitY);
    }

    public Vector3 Right
    {
        get => Vector3.Transform(Vector3.UnitX, Rotation);
        set => Rotation = Rotations.FromToRotation(Vector3.UnitX, value);
    }

    public Vector3 Up
    {
        get => Vector3.Transform(Vector3.UnitY, Rotation);
        set => Rotation = Rotations.FromToRotation(Vector3.UnitY, value);
    }

    public Matrix4x4 LocalToWorld
    {
        get
        {
            Refresh();
            return _localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal
    {
        get
        {
            Refresh();
            if (_isInverseOutdated)
            {
                // Only undoes the translation if the scale is 0, because the matrix can't be inverted then.
                if (!Matrix4x4.Invert(_localToWorld, out _worldToLocal))
                    _worldToLocal = Matrix4x4.CreateTranslation(-_localToWorld.Translation);
                _isInverseOutdated = false;
            }
            return _worldToLocal;
        }
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Converts a direction from local to world space. Ignores the scale.</summary>
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);

    public void LookAt(Vector3 point, Vector3 up)
    {
        var direction = point - Position;
        if (direction != Vector3.Zero)
            Rotation = Rotations.LookRotation(direction, up);
    }

    /// <summary>Rotates the object by Euler angles about its own axes.</summary>
    public void Rotate(Vector3 eulerAngles) =>
        LocalRotation = Quaternion.Normalize(_localRotation * Rotations.FromEuler(eulerAngles));

    public void RotateAround(Vector3 point, Vector3 axis, float degrees)
    {
        var rotation = Rotations.FromAxisAngle(axis, degrees);
        Position = point + Vector3.Transform(Position - point, rotation);
        Rotation = Quaternion.Normalize(rotation * Rotation);
    }

    public void ResetLocal() => SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);

    internal void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        LocalPosition = position;
        LocalRotation = rotation;
        LocalScale = scale;
    }

    /// <summary>
    /// Marks this transform and its descendants as outdated. Stops at a transform that is already marked, because its
    /// descendants are marked too.
    /// </summary>
    internal void Invalidate()
    {
        Version++;
        if (_isOutdated)
            return;
        _isOutdated = true;
        foreach (var child in Object.ChildSpan)
            child.Transform.Invalidate();
    }

    private void Refresh()
    {
        if (_isOutdated)
            UpdateMatrix();
    }

    // The attribute prevents ahead-of-time compilation, which would multiply matrices without vector instructions.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void UpdateMatrix()
    {
        _localToWorld = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
        _localToWorld.Translation = _localPosition;
        _rotation = _localRotation;
        if (Parent is { } parent)
        {
            _localToWorld *= parent.LocalToWorld;
            _rotation = Quaternion.Normalize(parent.Rotation * _localRotation);
        }
        _isOutdated = false;
        _isInverseOutdated = true;
    }
}
