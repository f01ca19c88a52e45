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
    private UIRoot? _desktop;

    /// <summary>
    /// One that hangs among widgets keeps the size that it has beside them, where the window is 2 units high: the same
    /// effect is put into either place.
    /// </summary>
    private float Scale => Transform.WorldScale.Y / (_desktop is { } desktop ? desktop.Transform.LocalScale.Y : 1);

    public override Bounds Bounds
    {
        get
        {
            var bounds = base.Bounds;
            for (var i = 0; i < _count; i++)
                bounds = bounds.Include(IsLocal ? Place(_particles[i].Position) : _particles[i].Position);
            return bounds;
        }
    }

    protected override Texture? ShownTexture => Texture ?? SoftDot.Current.Texture;

    /// <summary>Seen from far enough, only the order against other things matters.</summary>
    public override float GetOrder(in DrawContext context) => -Vector3.DistanceSquared(Transform.Position, context.Eye);

    protected override void Fill(in DrawContext context)
    {
        var turn = context.Camera.Transform.Rotation;
        var (right, up) = (Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitY, turn));
        var scale = IsLocal ? Scale : 1;
        for (var i = 0; i < _count; i++)
        {
            ref readonly var p = ref _particles[i];
            var age = p.Age / p.Life;
            var (sin, cos) = MathF.SinCos(p.Angle * Rotations.ToRadians);
            var half = p.Size * scale * (Sizes?.EvaluateNormalized(age) ?? 1) / 2;
            var (x, y) = ((right * cos + up * sin) * half, (up * cos - right * sin) * half);
            var at = IsLocal ? Place(p.Position) : p.Position;
            var tint = Colors is { } colors ? StartColor * colors.Evaluate(age) : StartColor;
            var color = MeshVertex.Pack(tint, tint.A);
            AddQuad(
                new(at - x - y, new(0, 0), color), new(at - x + y, new(0, 1), color),
                new(at + x + y, new(1, 1), color), new(at + x - y, new(1, 0), color));
        }
    }

    protected internal override void OnParentChanged() => _desktop = Object.GetComponentInParent<UIRoot>();

    private Vector3 Place(Vector3 local) => Transform.Position + Transform.TransformDirection(local) * Scale;

    private void Add()
    {
        if (_count == _particles.Length)
            Array.Resize(ref _particles, Math.Min(Math.Max(16, _count * 2), Math.Max(Most, _count + 1)));
        var random = _random ??= new Random(Id);
        var place =
            new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * Area;
        // Even over the cap of the sphere that the spread cuts out.
        var y = float.Lerp(1, MathF.Cos(Spread * Rotations.ToRadians), random.NextSingle());
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        var side = MathF.Sqrt(Math.Max(0, 1 - y * y));
        var velocity = new Vector3(side * cos, y, side * sin) * Pick(Speed);
        var size = Pick(Size);
        if (!IsLocal)
        {
            var scale = Scale;
            place = Place(place);
            velocity = Transform.TransformDirection(velocity) * scale;
            size *= scale;
        }
        _particles[_count++] = new Particle
        {
            Position = place,
            Velocity = velocity,
            Life = Math.Max(0.01f, Pick(Life)),
            Size = size,
            Spin = Pick(Spin),
            Angle = Spin == default ? 0 : random.NextSingle() * 360,
        };

        float Pick(Vector2 range) => float.Lerp(range.X, range.Y, random.NextSingle());
    }

    private void Move(float seconds)
    {
        var keep = MathF.Exp(-Drag * seconds);
        var force = Force * (IsLocal ? 1 : Scale) * seconds;
        for (var i = 0; i < _count; i++)
        {
            ref var p = ref _particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                _particles[i--] = _particles[--_count];
                continue;
            }
            p.Velocity = (p.Velocity + force) * keep;
            p.Position += p.Velocity * seconds;
            p.Angle += p.Spin * seconds;
        }
    }
}
