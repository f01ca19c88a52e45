using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Moves its object to a place and rests there. A panel's shown rectangle stays where it is, so its content scrolls. It
/// runs in real time.
/// </summary>
public sealed class PanelSpring : Component
{
    private const float Near = 0.5f;

    /// <summary>The place to move to, in the parent's space.</summary>
    public Vector3 Target { get; set; }

    /// <summary>8 is smooth, 1000 at once.</summary>
    public float Strength { get; set; } = 8;

    /// <summary>Runs once, on arrival. Another start forgets it.</summary>
    [NotInTemplate]
    public Action? Finished { get; set; }

    /// <summary>Sends an object to a place, from wherever it is on its way to.</summary>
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

    /// <summary>Leaves the object where it is.</summary>
    public void Stop() => Enabled = false;

    protected internal override void OnFrame()
    {
        var way = Target - Transform.LocalPosition;
        var step = way * Springs.Approach(Strength, Time.RealDelta);
        var arrived = (way - step).Length() < Near;
        if (arrived)
            step = way;
        if (Object.GetComponent<ScrollView>() is { } view)
            view.MoveRelative(new Vector2(step.X, step.Y));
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
