using System.Numerics;

namespace Movra.Engine.Tweens;

/// <summary>
/// Moves and rotates the object from the pose of one object to that of another, for example to fly a camera.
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
