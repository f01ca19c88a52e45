using System.Numerics;
using Movra.Engine.Widgets;
using nkast.Aether.Physics2D.Dynamics;
using FlatVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld2D
{
    /// <summary>
    /// What the solver moves as one: a body with its colliders, or a single collider that stands still.
    /// </summary>
    private sealed class Solid(SceneObject o, Body2D? body, nkast.Aether.Physics2D.Dynamics.Body physics)
    {
        private const float HeldMass = 1e6f;

        private readonly Transform? _root = o.GetComponentInParent<UIRoot>() is { } root ? root.Transform : null;
        private Vector2 _scale;
        private int _placedAt = -1;
        private bool _isHeld;

        public SceneObject Object => o;

        public nkast.Aether.Physics2D.Dynamics.Body Physics => physics;

        public List<Collider2D> Colliders { get; } = [];

        public bool IsGone { get; set; }

        public bool IsStale { get; set; }

        /// <summary>Hands the solver what has been set since the last step.</summary>
        public void Push(World world)
        {
            // The solver tells of no contacts between things that it can't push, so a kinematic body is one that is too
            // heavy to be pushed and is put back before each step.
            var isHeld = body is { IsKinematic: true };
            if (isHeld || _placedAt != o.Transform.Version)
                Place();
            if (IsStale || isHeld != _isHeld)
                AddShapes(isHeld);
            if (body is null)
                return;
            if (physics.Enabled != body.IsRunning)
                physics.Enabled = body.IsRunning;
            physics.IgnoreGravity = isHeld || !body.UseGravity;
            physics.IsBullet = body.IsContinuous;
            var velocity = isHeld ? default : new FlatVector(body.Velocity.X, body.Velocity.Y) * MetresPerUnit;
            if (physics.LinearVelocity != velocity)
                physics.LinearVelocity = velocity;
            var spin = isHeld ? 0 : body.Spin * Rotations.ToRadians;
            if (physics.AngularVelocity != spin)
                physics.AngularVelocity = spin;
            if (body.Force != default)
                physics.ApplyForce(new FlatVector(body.Force.X, body.Force.Y) * MetresPerUnit);
            body.Force = default;
        }

        public void Pull()
        {
            if (body is null || _isHeld || !physics.Enabled)
                return;
            body.Velocity = new Vector2(physics.LinearVelocity.X, physics.LinearVelocity.Y) / MetresPerUnit;
            body.Spin = physics.AngularVelocity * Rotations.ToDegrees;
            if (!physics.Awake)
                return;
            var transform = o.Transform;
            var depth = ToRoot(transform.Position).Z;
            var place = new Vector3(physics.Position.X / MetresPerUnit, physics.Position.Y / MetresPerUnit, depth);
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, physics.Rotation);
            transform.Position = _root == null ? place : _root.TransformPoint(place);
            transform.Rotation = _root == null ? turn : _root.Rotation * turn;
            _placedAt = transform.Version;
        }

        /// <summary>Where a ray meets the plane that the object lies in.</summary>
        public bool Meets(in Ray ray, out Vector3 point)
        {
            var normal = o.Transform.Forward;
            var toward = Vector3.Dot(ray.Direction, normal);
            var way = toward == 0 ? -1 : Vector3.Dot(o.Transform.Position - ray.Origin, normal) / toward;
            point = ray.At(way);
            return way >= 0;
        }

        public FlatVector ToPhysics(Vector3 world)
        {
            var place = ToRoot(world);
            return new FlatVector(place.X, place.Y) * MetresPerUnit;
        }

        private Vector3 ToRoot(Vector3 world) => _root == null ? world : _root.InverseTransformPoint(world);

        private Matrix4x4 ToRoot(Transform from) =>
            _root == null ? from.LocalToWorld : from.LocalToWorld * _root.WorldToLocal;

        private void Place()
        {
            var matrix = ToRoot(o.Transform);
            var place = new FlatVector(matrix.M41, matrix.M42) * MetresPerUnit;
            var angle = MathF.Atan2(matrix.M12, matrix.M11);
            if ((physics.Position - place).LengthSquared() > 1e-10f || Math.Abs(physics.Rotation - angle) > 1e-5f)
            {
                physics.SetTransform(place, angle);
                physics.Awake = true;
            }
            var scale = new Vector2(new Vector2(matrix.M11, matrix.M12).Length(),
                new Vector2(matrix.M21, matrix.M22).Length());
            if (Vector2.Distance(scale, _scale) > 1e-4f)
                (_scale, IsStale) = (scale, true);
            _placedAt = o.Transform.Version;
        }

        private void AddShapes(bool isHeld)
        {
            IsStale = false;
            _isHeld = isHeld;
            while (physics.FixtureList.Count > 0)
                physics.Remove(physics.FixtureList[0]);
            var angle = Matrix3x2.CreateRotation(-physics.Rotation);
            foreach (var collider in Colliders)
            {
                var m = ToRoot(collider.Transform);
                var toBody = new Matrix3x2(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42)
                    * Matrix3x2.CreateScale(MetresPerUnit)
                    * Matrix3x2.CreateTranslation(-physics.Position.X, -physics.Position.Y) * angle;
                var fixture = collider.AddTo(physics, toBody);
                fixture.Tag = collider;
                fixture.IsSensor = collider.IsTrigger;
                fixture.Friction = collider.Friction;
                fixture.Restitution = collider.Bounce;
            }
            if (body is null)
                return;
            physics.BodyType = BodyType.Dynamic;
            physics.FixedRotation = isHeld || body.FixedRotation;
            if (isHeld)
                physics.Mass = HeldMass;
        }
    }
}
