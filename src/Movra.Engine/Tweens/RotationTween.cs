using System.Numerics;

namespace Movra.Engine.Tweens;

/// <summary>Turns an object between two sets of local Euler angles.</summary>
public sealed class RotationTween : TweenComponent
{
    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    /// <summary>
    /// Takes the shortest way between the two rotations instead of running through all angles between them.
    /// </summary>
    public bool Shortest { get; set; }

    public static RotationTween Begin(SceneObject target, float duration, Quaternion to) =>
        Begin<RotationTween>(target, duration, tween =>
        {
            tween.Shortest = true;
            tween.From = target.Transform.LocalEulerAngles;
            tween.To = Rotations.ToEuler(to);
        });

    protected override void OnUpdate(float factor, bool isFinished) => Transform.LocalRotation = Shortest
        ? Quaternion.Slerp(Rotations.FromEuler(From), Rotations.FromEuler(To), factor)
        : Rotations.FromEuler(Vector3.Lerp(From, To, factor));
}
