/*
 * Keeps a scene object and its solver body in agreement. WriteToSolver has to run before the
 * solver's step and ReadFromSolver after it: the first hands over position, velocity, spin and
 * force, the second brings back what the solver made of them. UpdatePosition and AddShapes help
 * the first one when the transform, the scale or the kinematic mode has changed. Code that adds to
 * Colliders must set AreShapesOutdated, because the list itself isn't watched.
 */
using System.Numerics;
using Movra.Engine.Widgets;
using nkast.Aether.Physics2D.Dynamics;
using FlatVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld2D
{
    /// <summary>
    /// An object that the solver treats as one piece: either a body with all its colliders, or an immovable object with
    /// colliders.
    /// </summary>
    private sealed class Solid(SceneObject o, Body2D? body, nkast.Aether.Physics2D.Dynamics.Body physics)
    {
        private const float KinematicMass = 1e6f;

        private readonly Transform? _root = o.GetComponentInParent<UIRoot>() is { } root ? root.Transform : null;
        /// <summary>
        /// The scale found by the last UpdatePosition. Shapes are built with the scale worked in,
        /// so a change of more than 0.0001 marks them as outdated.
        /// </summary>
        private Vector2 _scale;
        /// <summary>
        /// Starts at -1, so that a transform whose version counts from 0 gets its position written
        /// in the first step.
        /// </summary>
        private int _transformVersion = -1;
        private bool _isKinematic;

        public SceneObject Object => o;

        public nkast.Aether.Physics2D.Dynamics.Body Physics => physics;

        public List<Collider2D> Colliders { get; } = [];

        public bool IsRemoved { get; set; }

        public bool AreShapesOutdated { get; set; }

        /// <summary>Passes on to the solver what has been set since the last step.</summary>
        public void WriteToSolver(World world)
        {
            // The solver reports no contacts between objects that it can't push. A kinematic body is therefore a
            // movable one that is too heavy to be pushed and is put back before each step.
            var isKinematic = body is { IsKinematic: true };
            // A kinematic body is placed again even if its version is unchanged, because the
            // solver may have nudged it without touching the transform.
            if (isKinematic || _transformVersion != o.Transform.Version)
                UpdatePosition();
            if (AreShapesOutdated || isKinematic != _isKinematic)
                AddShapes(isKinematic);
            if (body is null)
                return;
            if (physics.Enabled != body.IsRunning)
                physics.Enabled = body.IsRunning;
            physics.IgnoreGravity = isKinematic || !body.UseGravity;
            physics.IsBullet = body.IsContinuous;
            // A velocity of 300 units per second becomes 3 metres per second. A kinematic body
            // gets zero, so that its transform alone decides where it is.
            var velocity = isKinematic ? default : new FlatVector(body.Velocity.X, body.Velocity.Y) * MetresPerUnit;
            if (physics.LinearVelocity != velocity)
                physics.LinearVelocity = velocity;
            var spin = isKinematic ? 0 : body.Spin * Rotations.ToRadians;
            if (physics.AngularVelocity != spin)
                physics.AngularVelocity = spin;
            if (body.Force != default)
                physics.ApplyForce(new FlatVector(body.Force.X, body.Force.Y) * MetresPerUnit);
            // Cleared so that a force acts for one step. A lasting push has to be set again before
            // the next one.
            body.Force = default;
        }

        public void ReadFromSolver()
        {
            if (body is null || _isKinematic || !physics.Enabled)
                return;
            body.Velocity = new Vector2(physics.LinearVelocity.X, physics.LinearVelocity.Y) / MetresPerUnit;
            body.Spin = physics.AngularVelocity * Rotations.ToDegrees;
            // A sleeping body hasn't moved, so its transform and version stay untouched.
            if (!physics.Awake)
                return;
            var transform = o.Transform;
            var depth = ToRoot(transform.Position).Z;
            var place = new Vector3(physics.Position.X / MetresPerUnit, physics.Position.Y / MetresPerUnit, depth);
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, physics.Rotation);
            transform.Position = _root == null ? place : _root.TransformPoint(place);
            transform.Rotation = _root == null ? turn : _root.Rotation * turn;
            _transformVersion = transform.Version;
        }

        /// <summary>
        /// Finds the point where a ray hits the plane of the object. Returns false if it lies behind the ray's start.
        /// </summary>
        public bool TryIntersect(in Ray ray, out Vector3 point)
        {
            var normal = o.Transform.Forward;
            var toward = Vector3.Dot(ray.Direction, normal);
            // A parallel ray would divide by zero, so it gets -1, which the check below turns into
            // false. The point is set in that case too, but has a meaning only when the result is
            // true.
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

        private void UpdatePosition()
        {
            var matrix = ToRoot(o.Transform);
            var place = new FlatVector(matrix.M41, matrix.M42) * MetresPerUnit;
            var angle = MathF.Atan2(matrix.M12, matrix.M11);
            if ((physics.Position - place).LengthSquared() > 1e-10f || Math.Abs(physics.Rotation - angle) > 1e-5f)
            {
                physics.SetTransform(place, angle);
                physics.Awake = true;
            }
            // The lengths of the X and Y axis rows give the scale without the rotation: the rows
            // (0, 2) and (-3, 0) of an object turned by 90 degrees give (2, 3).
            var scale = new Vector2(new Vector2(matrix.M11, matrix.M12).Length(),
                new Vector2(matrix.M21, matrix.M22).Length());
            if (Vector2.Distance(scale, _scale) > 1e-4f)
                (_scale, AreShapesOutdated) = (scale, true);
            _transformVersion = o.Transform.Version;
        }

        private void AddShapes(bool isKinematic)
        {
            AreShapesOutdated = false;
            _isKinematic = isKinematic;
            while (physics.FixtureList.Count > 0)
                physics.Remove(physics.FixtureList[0]);
            var angle = Matrix3x2.CreateRotation(-physics.Rotation);
            foreach (var collider in Colliders)
            {
                var m = ToRoot(collider.Transform);
                // The order matters: scaling to metres comes before subtracting the body's
                // position, which is in metres, and the body's rotation is undone last, around its
                // own origin.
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
            physics.FixedRotation = isKinematic || body.FixedRotation;
            // Comes last, because the solver works out the mass from the shapes again when the
            // type or FixedRotation is set.
            if (isKinematic)
                physics.Mass = KinematicMass;
        }
    }
}
