namespace Movra.Engine.Animation;

/// <summary>
/// The movement of one part of a model or scene. In a <see cref="Clip"/> all values are relative to the part's rest
/// pose, in a <see cref="Timeline"/> they are absolute.
/// </summary>
/// <param name="Target">The part's path below the model; empty for the model itself.</param>
/// <param name="Position">The part's position.</param>
/// <param name="EulerAngles">The part's rotation in degrees.</param>
/// <param name="Scale">The part's size as a factor.</param>
public sealed record ClipTrack(string Target, VectorCurve? Position, VectorCurve? EulerAngles, VectorCurve? Scale)
{
    /// <summary>The part's rotation if it comes from poses. It replaces <see cref="EulerAngles"/>.</summary>
    public RotationCurve? Rotation { get; init; }

    public float EndTime =>
        MathF.Max(Position?.EndTime ?? 0,
            MathF.Max(Rotation?.EndTime ?? EulerAngles?.EndTime ?? 0, Scale?.EndTime ?? 0));
}
