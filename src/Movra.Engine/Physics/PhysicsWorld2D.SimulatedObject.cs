/*
 * Links one scene object to one solver body and carries state both ways. PhysicsWorld2D.Step calls
 * WriteToSolver before the solver's step and ReadFromSolver after it, while UpdateSimulatedObjects
 * fills Colliders and sets AreShapesOutdated when it adds one. Positions are relative to the
 * UIRoot above the object, or to the world without one, and are scaled by MetresPerUnit. The
 * stored transform version tells moves made by other code from the ones that ReadFromSolver makes
 * itself.
 */
using System.Numerics;
using Movra.Engine.Widgets;
using nkast.Aether.Physics2D.Dynamics;
using SolverVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld2D
{
    /// <summary>
    /// A scene object that the solver simulates as one piece: either a <see cref="Body2D"/> with all its colliders, or
    /// an immovable object that has colliders but no body.
    /// </summary>
    private sealed class SimulatedObject(
        SceneObject sceneObject, Body2D? body, nkast.Aether.Physics2D.Dynamics.Body solverBody)
    {
        private const float KinematicMass = 1e6f;

        private readonly Transform? _root =
            sceneObject.GetComponentInParent<UIRoot>() is { } root ? root.Transform : null;
        private Vector2 _scale;
        private int _transformVersion = -1;
        private bool _isKinematic;

        public SceneObject Object => sceneObject;

        public nkast.Aether.Physics2D.Dynamics.Body SolverBody => solverBody;

        public List<Collider2D> Colliders { get; } = [];

        public bool IsRemoved { get; set; }

        public bool AreShapesOutdated { get; set; }

        /// <summary>
        /// Passes the position, velocity and settings on to the solver if they have changed since the last step.
        /// </summary>
        public void WriteToSolver(World world)
        {
            // Treats a kinematic body as movable but too heavy to be pushed, and resets its position before each step.
            // If it were immovable, the solver wouldn't report its contacts with other immovable objects.
            var isKinematic = body is { IsKinematic: true };
            if (isKinematic || _transformVersion != sceneObject.Transform.Version)
                UpdatePosition();
            // Comes after UpdatePosition, which may mark the shapes as outdated and sets the
            // position they are placed relative to.
            if (AreShapesOutdated || isKinematic != _isKinematic)
                RecreateShapes(isKinematic);
            if (body is null)
                return;
            if (solverBody.Enabled != body.IsRunning)
                solverBody.Enabled = body.IsRunning;
            solverBody.IgnoreGravity = isKinematic || !body.UseGravity;
            solverBody.IsBullet = body.IsContinuous;
            var velocity = isKinematic ? default : new SolverVector(body.Velocity.X, body.Velocity.Y) * MetresPerUnit;
            // Skips equal values, because setting a velocity other than zero wakes a resting body
            // in the solver.
            if (solverBody.LinearVelocity != velocity)
                solverBody.LinearVelocity = velocity;
            var angularVelocity = isKinematic ? 0 : body.AngularVelocity * Rotations.RadiansPerDegree;
            if (solverBody.AngularVelocity != angularVelocity)
                solverBody.AngularVelocity = angularVelocity;
            if (body.Force != default)
                solverBody.ApplyForce(new SolverVector(body.Force.X, body.Force.Y) * MetresPerUnit);
            body.Force = default;
        }

        public void ReadFromSolver()
        {
            if (body is null || _isKinematic || !solverBody.Enabled)
                return;
            // Velocities are read before the check for sleep, so a body that has just come to rest
            // reports zero instead of its last speed.
            body.Velocity = new Vector2(solverBody.LinearVelocity.X, solverBody.LinearVelocity.Y) / MetresPerUnit;
            body.AngularVelocity = solverBody.AngularVelocity * Rotations.DegreesPerRadian;
            if (!solverBody.Awake)
                return;
            var transform = sceneObject.Transform;
            // The solver knows no depth, so the object keeps the one it has relative to the root.
            var depth = ToRoot(transform.Position).Z;
            var position =
                new Vector3(solverBody.Position.X / MetresPerUnit, solverBody.Position.Y / MetresPerUnit, depth);
            var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, solverBody.Rotation);
            transform.Position = _root == null ? position : _root.TransformPoint(position);
            transform.Rotation = _root == null ? rotation : _root.Rotation * rotation;
            // Stored after both writes, so that the next WriteToSolver doesn't take them for a
            // move by other code.
            _transformVersion = transform.Version;
        }

        /// <summary>
        /// Finds the point where a ray hits the plane of the object. Returns false if the ray is parallel to the plane
        /// or points away from it.
        /// </summary>
        public bool TryIntersect(in Ray ray, out Vector3 point)
        {
            var normal = sceneObject.Transform.Forward;
            var alignment = Vector3.Dot(ray.Direction, normal);
            // With the object 5 units ahead along the normal and the ray pointing the same way,
            // this gives 5 / 1 = 5. With the object 5 units behind it gives -5, and a parallel ray
            // gets -1, so both return false.
            var distance = alignment == 0
                ? -1
                : Vector3.Dot(sceneObject.Transform.Position - ray.Origin, normal) / alignment;
            point = ray.At(distance);
            return distance >= 0;
        }

        public SolverVector ToSolverPosition(Vector3 world)
        {
            var position = ToRoot(world);
            return new SolverVector(position.X, position.Y) * MetresPerUnit;
        }

        private Vector3 ToRoot(Vector3 world) => _root == null ? world : _root.InverseTransformPoint(world);

        private Matrix4x4 ToRoot(Transform from) =>
            _root == null ? from.LocalToWorld : from.LocalToWorld * _root.WorldToLocal;

        private void UpdatePosition()
        {
            var matrix = ToRoot(sceneObject.Transform);
            var position = new SolverVector(matrix.M41, matrix.M42) * MetresPerUnit;
            // The first row is the object's X axis in root space. Turned by 90 degrees it is (0,
            // 1), and Atan2(1, 0) gives a quarter turn in radians.
            var angle = MathF.Atan2(matrix.M12, matrix.M11);
            // Ignores differences up to 0.00001 metres, or 0.001 units, so that rounding doesn't
            // wake a resting body.
            if ((solverBody.Position - position).LengthSquared() > 1e-10f
                || Math.Abs(solverBody.Rotation - angle) > 1e-5f)
            {
                solverBody.SetTransform(position, angle);
                solverBody.Awake = true;
            }
            var scale = new Vector2(new Vector2(matrix.M11, matrix.M12).Length(),
                new Vector2(matrix.M21, matrix.M22).Length());
            if (Vector2.Distance(scale, _scale) > 1e-4f)
                (_scale, AreShapesOutdated) = (scale, true);
            _transformVersion = sceneObject.Transform.Version;
        }

        private void RecreateShapes(bool isKinematic)
        {
            AreShapesOutdated = false;
            _isKinematic = isKinematic;
            while (solverBody.FixtureList.Count > 0)
                solverBody.Remove(solverBody.FixtureList[0]);
            var inverseRotation = Matrix3x2.CreateRotation(-solverBody.Rotation);
            foreach (var collider in Colliders)
            {
                var matrix = ToRoot(collider.Transform);
                // Takes a collider's points to root space, then to metres, then into the body's
                // own frame. With the body at (1, 0) metres and turned by 90 degrees, a collider
                // at (100, 50) units becomes (1, 0.5), then (0, 0.5), then (0.5, 0).
                var toBody = new Matrix3x2(matrix.M11, matrix.M12, matrix.M21, matrix.M22, matrix.M41, matrix.M42)
                    * Matrix3x2.CreateScale(MetresPerUnit)
                    * Matrix3x2.CreateTranslation(-solverBody.Position.X, -solverBody.Position.Y) * inverseRotation;
                var fixture = collider.AddTo(solverBody, toBody);
                // UpdateContacts and Pick get from a fixture back to its collider through this.
                fixture.Tag = collider;
                fixture.IsSensor = collider.IsTrigger;
                fixture.Friction = collider.Friction;
                fixture.Restitution = collider.Bounce;
            }
            if (body is null)
                return;
            solverBody.BodyType = BodyType.Dynamic;
            solverBody.FixedRotation = isKinematic || body.FixedRotation;
            // Set last, because adding fixtures and changing the body type or FixedRotation make
            // the solver compute the mass anew.
            if (isKinematic)
                solverBody.Mass = KinematicMass;
        }
    }
}
