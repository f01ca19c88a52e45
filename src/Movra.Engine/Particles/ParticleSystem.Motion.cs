/*
 * Keeps the live particles of an effect in the first _count slots of one array, and creates, moves
 * and draws them there. Emit calls AddParticle for each new particle, Step calls MoveParticles to
 * age and remove them, and AddQuads turns the rest into squares that face the camera. With
 * IsLocal, particles stay in the object's space and are converted when read; otherwise AddParticle
 * converts them to world space once, at birth.
 */
using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Engine.Particles;

public sealed partial class ParticleSystem
{
    private Particle[] _particles = [];
    private int _count;
    private Random? _random;
    private UIRoot? _widgetRoot;

    /// <summary>
    /// The effect's scale in the world, divided by that of the <see cref="UIRoot"/> that contains it. An effect
    /// therefore has the same size inside and outside a screen.
    /// </summary>
    private float Scale => Transform.WorldScale.Y / (_widgetRoot is { } root ? root.Transform.LocalScale.Y : 1);

    public override Bounds Bounds
    {
        get
        {
            var bounds = base.Bounds;
            for (var i = 0; i < _count; i++)
                bounds = bounds.Include(IsLocal ? ToWorld(_particles[i].Position) : _particles[i].Position);
            return bounds;
        }
    }

    protected override Texture? ShownTexture => Texture ?? SoftDot.Current.Texture;

    /// <summary>
    /// Returns the drawing order of the whole effect, by its distance from the camera. The particles themselves aren't
    /// sorted.
    /// </summary>
    public override float GetOrder(in DrawContext context) => -Vector3.DistanceSquared(Transform.Position, context.Eye);

    protected override void AddQuads(in DrawContext context)
    {
        var cameraRotation = context.Camera.Transform.Rotation;
        var (right, up) =
            (Vector3.Transform(Vector3.UnitX, cameraRotation), Vector3.Transform(Vector3.UnitY, cameraRotation));
        // World-space particles already had the scale multiplied into their size by AddParticle,
        // so applying it again would count it twice.
        var scale = IsLocal ? Scale : 1;
        for (var i = 0; i < _count; i++)
        {
            ref readonly var p = ref _particles[i];
            var progress = p.Age / p.Life;
            var (sin, cos) = MathF.SinCos(p.Angle * Rotations.RadiansPerDegree);
            var halfSize = p.Size * scale * (Sizes?.EvaluateNormalized(progress) ?? 1) / 2;
            // Half edges of the square, turned by the particle's angle: at 90 degrees, x points
            // along up and y along minus right.
            var (x, y) = ((right * cos + up * sin) * halfSize, (up * cos - right * sin) * halfSize);
            var center = IsLocal ? ToWorld(p.Position) : p.Position;
            var tint = Colors is { } colors ? StartColor * colors.Evaluate(progress) : StartColor;
            var color = MeshVertex.PackColor(tint, tint.A);
            AddQuad(
                new(center - x - y, new(0, 0), color), new(center - x + y, new(0, 1), color),
                new(center + x + y, new(1, 1), color), new(center + x - y, new(1, 0), color));
        }
    }

    /// <summary>
    /// OnEnabled calls this too, so the cached root is set before the first step and after each
    /// move in the hierarchy.
    /// </summary>
    protected internal override void OnParentChanged() => _widgetRoot = Object.GetComponentInParent<UIRoot>();

    private Vector3 ToWorld(Vector3 local) => Transform.Position + Transform.TransformDirection(local) * Scale;

    private void AddParticle()
    {
        // Doubles the array from 16 slots, but not beyond Most unless one more slot is needed:
        // with Most at 200, the lengths are 16, 32, 64, 128, 200.
        if (_count == _particles.Length)
            Array.Resize(ref _particles, Math.Min(Math.Max(16, _count * 2), Math.Max(Most, _count + 1)));
        var random = _random ??= new Random(Id);
        var position =
            new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * Area;
        // Distributes the directions evenly over the part of a sphere that lies within the spread angle.
        var y = float.Lerp(1, MathF.Cos(Spread * Rotations.RadiansPerDegree), random.NextSingle());
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        // A Spread of 0 gives y = 1 and radius 0, straight up; 180 lets y reach -1, the whole
        // sphere. Max keeps rounding from producing the root of a negative number.
        var radius = MathF.Sqrt(Math.Max(0, 1 - y * y));
        var velocity = new Vector3(radius * cos, y, radius * sin) * PickRandom(Speed);
        var size = PickRandom(Size);
        if (!IsLocal)
        {
            var scale = Scale;
            position = ToWorld(position);
            velocity = Transform.TransformDirection(velocity) * scale;
            size *= scale;
        }
        _particles[_count++] = new Particle
        {
            Position = position,
            Velocity = velocity,
            Life = Math.Max(0.01f, PickRandom(Life)),
            Size = size,
            Spin = PickRandom(Spin),
            Angle = Spin == default ? 0 : random.NextSingle() * 360,
        };

        float PickRandom(Vector2 range) => float.Lerp(range.X, range.Y, random.NextSingle());
    }

    private void MoveParticles(float seconds)
    {
        // Exponential damping doesn't depend on the step length: two steps of 0.05 seconds slow a
        // particle as much as one of 0.1.
        var damping = MathF.Exp(-Drag * seconds);
        var force = Force * (IsLocal ? 1 : Scale) * seconds;
        for (var i = 0; i < _count; i++)
        {
            ref var p = ref _particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                // Fills the gap with the last particle, then visits this slot again, because the
                // moved particle hasn't been advanced yet. This changes the order of the
                // particles.
                _particles[i--] = _particles[--_count];
                continue;
            }
            p.Velocity = (p.Velocity + force) * damping;
            p.Position += p.Velocity * seconds;
            p.Angle += p.Spin * seconds;
        }
    }
}
