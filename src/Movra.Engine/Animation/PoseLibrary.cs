/*
 * Parses poses into joint settings and turns a clip's timed pose groups into one track per joint.
 * Poses have to be added before the result of CreateTracks is enumerated, because it runs lazily
 * and looks them up by name. For each group it collects the settings by joint, sums the moves and
 * lets RotationOf fold the others into one rotation. Aims and holds are given in the model's
 * space, so RotationOf and ParentRotationOf call each other up the joint tree to convert them.
 */
using System.Globalization;
using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Holds the poses of one model and creates the tracks of clips that use them. Joints must have no rotation at rest.
/// </summary>
internal sealed class PoseLibrary(TemplateNode model)
{
    private const StringSplitOptions SplitAndTrim =
        StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries;

    private readonly Dictionary<string, List<JointSetting>> _poses = [];
    /// <summary>
    /// Nodes by joint name. Null is stored too, so a joint that the model lacks is searched for
    /// only once.
    /// </summary>
    private readonly Dictionary<string, TemplateNode?> _joints = [];

    private enum SettingKind
    {
        Move,
        Turn,
        Bend,
        Aim,
        Hold,
    }

    /// <summary>
    /// RotationOf applies settings in this order, so bends come last; otherwise a turn, aim or hold
    /// of the same pose would discard them. Adding a name again replaces its pose.
    /// </summary>
    public void Add(string name, PoseElement pose) => _poses[name] =
    [
        .. Read(SettingKind.Move, pose.Moves), .. Read(SettingKind.Turn, pose.Turns),
        .. Read(SettingKind.Aim, pose.Aims),
        .. Read(SettingKind.Hold, pose.Holds), .. Read(SettingKind.Bend, pose.Bends),
    ];

    /// <summary>
    /// Creates the tracks of a clip from its <see cref="ClipElement.Poses"/> and <see cref="ClipElement.Keeps"/>.
    /// </summary>
    public IEnumerable<ClipTrack> CreateTracks(string poseGroups, string commonPoses)
    {
        // With the common pose "Grip", the group "0.3 Lunge Thrust" becomes time 0.3 and the poses
        // Lunge, Thrust and Grip. Grip comes last, so its turns win.
        var frames = poseGroups.Split(';', SplitAndTrim).Select(key => $"{key} {commonPoses}".Split(' ', SplitAndTrim))
            .Select(words =>
                (Time: ParseNumber(words[0]),
                    Settings: words.Skip(1).SelectMany(FindPose).ToLookup(setting => setting.Joint)))
                    .ToArray();
        // A joint that is set in one group gets a key in the others too. There its lookup is
        // empty, which gives no offset and no rotation, so it returns to rest.
        foreach (var joint in frames.SelectMany(f => f.Settings).Select(settings => settings.Key).Distinct())
        {
            var moves = Array.ConvertAll(frames, f =>
                (f.Time, Move: f.Settings[joint].Where(setting => setting.SettingKind == SettingKind.Move)
                    .Aggregate(Vector3.Zero,
                    (sum, setting) => sum + setting.Value)));
            yield return new ClipTrack(joint,
                moves.Any(m => m.Move != default) ? new VectorCurve(moves) : null, null, null)
            {
                Rotation = new RotationCurve(frames.Select(f => (f.Time, RotationOf(joint, f.Settings)))),
            };
        }
    }

    private static IEnumerable<JointSetting> Read(SettingKind kind, string text) =>
        text.Split(';', SplitAndTrim).Select(row => row.Split(' ', SplitAndTrim) switch
        {
            { Length: 4 } words => new JointSetting(words[0], kind, ParseVector(words, 1), null),
            { Length: 7 } words when kind == SettingKind.Hold =>
                new JointSetting(words[0], kind, ParseVector(words, 1), ParseVector(words, 4)),
            _ => throw new FormatException($"\"{row}\" is not a joint with three numbers"),
        });

    private static Vector3 ParseVector(string[] words, int from) =>
        new(ParseNumber(words[from]), ParseNumber(words[from + 1]), ParseNumber(words[from + 2]));

    private static float ParseNumber(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private List<JointSetting> FindPose(string pose) =>
        _poses.GetValueOrDefault(pose) ?? throw new FormatException($"there is no pose {pose}");

    private Quaternion RotationOf(string joint, ILookup<string, JointSetting> settings)
    {
        var rotation = Quaternion.Identity;
        foreach (var (_, kind, value, flatSide) in settings[joint])
        {
            // If the parent is rotated by R, the inverse of R cancels that, and the joint ends up
            // pointing in the wanted direction of the model's space.
            var toParent = kind is SettingKind.Aim or SettingKind.Hold
                ? Quaternion.Inverse(ParentRotationOf(joint, settings))
                : Quaternion.Identity;
            // Turns, aims and holds discard the rotation so far, while a bend is applied after it,
            // about the parent's axes. The flat side is negated because it is the -y axis and
            // LookRotation takes the direction of +y.
            rotation = kind switch
            {
                SettingKind.Turn => Rotations.FromEuler(value),
                SettingKind.Bend => Rotations.FromEuler(value) * rotation,
                SettingKind.Aim => Rotations.FromToRotation(-Vector3.UnitY, Vector3.Transform(value, toParent)),
                SettingKind.Hold when flatSide is { } flat => toParent * Rotations.LookRotation(value, -flat),
                SettingKind.Hold => Rotations.FromToRotation(Vector3.UnitZ, Vector3.Transform(value, toParent)),
                _ => rotation,
            };
        }
        return rotation;
    }

    private Quaternion ParentRotationOf(string joint, ILookup<string, JointSetting> settings)
    {
        if (!_joints.TryGetValue(joint, out var node))
            _joints.Add(joint, node = model.Find(joint));
        var rotation = Quaternion.Identity;
        // For a hand below an arm below a body, this gives body * arm. Joints without settings
        // count as unrotated, and the model's own rotation is left out.
        for (var parent = node?.Parent; parent != null && parent != model; parent = parent.Parent)
            if (settings.Contains(parent.Name))
                rotation = RotationOf(parent.Name, settings) * rotation;
        return rotation;
    }

    private sealed record JointSetting(string Joint, SettingKind SettingKind, Vector3 Value, Vector3? FlatSide);
}
