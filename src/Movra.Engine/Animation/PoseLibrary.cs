using System.Globalization;
using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// The poses of one model, and the tracks of clips that run through them. Joints are taken to be unturned at rest.
/// </summary>
internal sealed class PoseLibrary(TemplateNode model)
{
    private const StringSplitOptions Tidy = StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

    private readonly Dictionary<string, List<Order>> _poses = [];
    private readonly Dictionary<string, TemplateNode?> _joints = [];

    private enum Verb
    {
        Move,
        Turn,
        Bend,
        Aim,
        Hold,
    }

    public void Add(string name, PoseElement pose) => _poses[name] =
    [
        .. Read(Verb.Move, pose.Moves), .. Read(Verb.Turn, pose.Turns), .. Read(Verb.Aim, pose.Aims),
        .. Read(Verb.Hold, pose.Holds), .. Read(Verb.Bend, pose.Bends),
    ];

    /// <summary>The tracks for <see cref="ClipElement.Poses"/> and <see cref="ClipElement.Keeps"/>.</summary>
    public IEnumerable<ClipTrack> Tracks(string keys, string kept)
    {
        var frames = keys.Split(';', Tidy).Select(key => $"{key} {kept}".Split(' ', Tidy))
            .Select(words =>
                (Time: Number(words[0]), Orders: words.Skip(1).SelectMany(Find).ToLookup(order => order.Joint)))
                    .ToArray();
        foreach (var joint in frames.SelectMany(f => f.Orders).Select(orders => orders.Key).Distinct())
        {
            var moves = Array.ConvertAll(frames, f =>
                (f.Time, Move: f.Orders[joint].Where(o => o.Verb == Verb.Move).Aggregate(Vector3.Zero,
                    (sum, o) => sum + o.Value)));
            yield return new ClipTrack(joint,
                moves.Any(m => m.Move != default) ? new VectorCurve(moves) : null, null, null)
            {
                Rotation = new RotationCurve(frames.Select(f => (f.Time, TurnOf(joint, f.Orders)))),
            };
        }
    }

    private static IEnumerable<Order> Read(Verb verb, string text) =>
        text.Split(';', Tidy).Select(row => row.Split(' ', Tidy) switch
        {
            { Length: 4 } words => new Order(words[0], verb, Vector(words, 1), null),
            { Length: 7 } words when verb == Verb.Hold => new Order(words[0], verb, Vector(words, 1), Vector(words, 4)),
            _ => throw new FormatException($"\"{row}\" is no joint with its numbers"),
        });

    private static Vector3 Vector(string[] words, int from) =>
        new(Number(words[from]), Number(words[from + 1]), Number(words[from + 2]));

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private List<Order> Find(string pose) =>
        _poses.GetValueOrDefault(pose) ?? throw new FormatException($"there is no pose {pose}");

    private Quaternion TurnOf(string joint, ILookup<string, Order> orders)
    {
        var turn = Quaternion.Identity;
        foreach (var (_, verb, value, side) in orders[joint])
        {
            var back = verb is Verb.Aim or Verb.Hold
                ? Quaternion.Inverse(TurnAbove(joint, orders))
                : Quaternion.Identity;
            turn = verb switch
            {
                Verb.Turn => Rotations.FromEuler(value),
                Verb.Bend => Rotations.FromEuler(value) * turn,
                Verb.Aim => Rotations.FromToRotation(-Vector3.UnitY, Vector3.Transform(value, back)),
                Verb.Hold when side is { } flat => back * Rotations.LookRotation(value, -flat),
                Verb.Hold => Rotations.FromToRotation(Vector3.UnitZ, Vector3.Transform(value, back)),
                _ => turn,
            };
        }
        return turn;
    }

    private Quaternion TurnAbove(string joint, ILookup<string, Order> orders)
    {
        if (!_joints.TryGetValue(joint, out var node))
            _joints.Add(joint, node = model.Find(joint));
        var turn = Quaternion.Identity;
        for (var above = node?.Parent; above != null && above != model; above = above.Parent)
            if (orders.Contains(above.Name))
                turn = TurnOf(above.Name, orders) * turn;
        return turn;
    }

    private sealed record Order(string Joint, Verb Verb, Vector3 Value, Vector3? Side);
}
