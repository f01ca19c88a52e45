/*
 * Moves an object in a straight line between two points, in world or local space. Begin and
 * OnUpdate both go through Value, which picks the Transform property for the chosen space.
 */
using System.Numerics;

namespace Movra.Engine.Tweens;

public sealed class PositionTween : TweenComponent
{
    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    public bool IsWorldSpace { get; set; }

    /// <summary>Moves an object from its current position.</summary>
    public static PositionTween Begin(SceneObject target, float duration, Vector3 to, bool worldSpace = false) =>
        Begin<PositionTween>(target, duration, tween =>
        {
            // Must be set before From, because the getter of Value depends on it; otherwise From
            // could be in the wrong space.
            tween.IsWorldSpace = worldSpace;
            tween.From = tween.Value;
            tween.To = to;
        });

    protected override void OnUpdate(float factor, bool isFinished) => Value = Vector3.Lerp(From, To, factor);

    private Vector3 Value
    {
        get => IsWorldSpace ? Transform.Position : Transform.LocalPosition;
        set
        {
            if (IsWorldSpace)
                Transform.Position = value;
            else
                Transform.LocalPosition = value;
        }
    }
}
