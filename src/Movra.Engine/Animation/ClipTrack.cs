namespace Movra.Engine.Animation;

/// <summary>What a clip does to one part of a model. All is relative to how the part stands at rest.</summary>
/// <param name="Target">The part's path below the model; empty for the model itself.</param>
/// <param name="Move">How far it is moved.</param>
/// <param name="Turn">Its turn in degrees.</param>
/// <param name="Scale">What its size is multiplied by.</param>
public sealed record ClipTrack(string Target, VectorCurve? Move, VectorCurve? Turn, VectorCurve? Scale)
{
    /// <summary>Its turn where it comes from poses, in place of <see cref="Turn"/>.</summary>
    public RotationCurve? Rotation { get; init; }

    public float EndTime =>
        MathF.Max(Move?.EndTime ?? 0, MathF.Max(Rotation?.EndTime ?? Turn?.EndTime ?? 0, Scale?.EndTime ?? 0));
}
