using System.Numerics;

namespace Movra.Engine.Tweens;

/// <summary>
/// Carries the object from the place and rotation of one object to those of another, as cameras are flown.
/// </summary>
public sealed class PoseTween : TweenComponent
{
    public SceneObject? From { get; set; }

    public SceneObject? To { get; set; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (From == null || To == null)
            return;
        Transform.Position = Vector3.Lerp(From.Transform.Position, To.Transform.Position, factor);
        Transform.Rotation = Quaternion.Slerp(From.Transform.Rotation, To.Transform.Rotation, factor);
    }
}
