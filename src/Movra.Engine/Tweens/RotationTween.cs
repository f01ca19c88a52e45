using System.Numerics;

namespace Movra.Engine.Tweens;

/// <summary>Rotates an object from one set of local Euler angles to another.</summary>
public sealed class RotationTween : TweenComponent
{
    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    /// <summary>
    /// Whether the object takes the shortest way between the two rotations. Otherwise, each angle is interpolated
    /// separately, so that full turns are possible.
    /// </summary>
    public bool UsesShortestPath { get; set; }

    public static RotationTween Begin(SceneObject target, float duration, Quaternion to) =>
        Begin<RotationTween>(target, duration, tween =>
        {
            tween.UsesShortestPath = true;
            tween.From = target.Transform.LocalEulerAngles;
            tween.To = Rotations.ToEuler(to);
        });

    protected override void OnUpdate(float factor, bool isFinished) => Transform.LocalRotation = UsesShortestPath
        ? Quaternion.Slerp(Rotations.FromEuler(From), Rotations.FromEuler(To), factor)
        : Rotations.FromEuler(Vector3.Lerp(From, To, factor));
}
