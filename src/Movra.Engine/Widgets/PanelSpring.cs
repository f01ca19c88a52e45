using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Moves its object smoothly to a position. If the object has a panel, this scrolls the panel's content: the visible
/// rectangle stays in place.
/// </summary>
public sealed class PanelSpring : Component
{
    private const float ArrivalDistance = 0.5f;

    /// <summary>The position to move to, in the parent's space.</summary>
    public Vector3 Target { get; set; }

    /// <summary>How fast the object moves: 8 is smooth, 1000 jumps at once.</summary>
    public float Strength { get; set; } = 8;

    /// <summary>Called once, on arrival. Starting another movement replaces this handler.</summary>
    [NotInTemplate]
    public Action? Finished { get; set; }

    /// <summary>Starts to move an object to a position. A movement that is under way is replaced.</summary>
    public static PanelSpring Begin(SceneObject o, Vector3 target, float strength = 8, Action? finished = null)
    {
        var spring = o.GetOrAddComponent<PanelSpring>();
        spring.Target = target;
        spring.Strength = strength;
        spring.Finished = finished;
        spring.Enabled = true;
        o.GetComponent<ScrollView>()?.StopMomentum();
        return spring;
    }

    /// <summary>Stops the movement and leaves the object where it is.</summary>
    public void Stop() => Enabled = false;

    protected internal override void OnFrame()
    {
        var remaining = Target - Transform.LocalPosition;
        var step = remaining * Springs.GetApproachFraction(Strength, Time.RealDelta);
        var arrived = (remaining - step).Length() < ArrivalDistance;
        if (arrived)
            step = remaining;
        if (Object.GetComponent<ScrollView>() is { } view)
            view.MoveContent(new Vector2(step.X, step.Y));
        else if (Object.GetComponent<Panel>() is { } panel)
            panel.MoveContent(new Vector2(step.X, step.Y));
        else
            Transform.LocalPosition += step;
        if (!arrived)
            return;
        Enabled = false;
        var finished = Finished;
        Finished = null;
        finished?.Invoke();
    }
}
