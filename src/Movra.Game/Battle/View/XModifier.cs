/*
 * Holds the state by which ModifierController runs, pauses or drops a change; a new change is
 * WORKING from the start, because that is the enum's zero value.
 */
namespace Movra.Game;

/// <summary>A change of a unit's model that takes several steps.</summary>
public abstract class XModifier(string type, ModifierController ctrl)
{
    public enum STATE
    {
        WORKING = 0,
        DONE = 1,
        IDLE = 2,
    }

    public string type { get; } = type;

    public SceneObject targetObject => ctrl.Object;

    public STATE state { get; protected set; }

    public abstract void Update();

    public void ScheduleToIdle() => state = STATE.IDLE;

    public void ScheduleToWork() => state = STATE.WORKING;
}
