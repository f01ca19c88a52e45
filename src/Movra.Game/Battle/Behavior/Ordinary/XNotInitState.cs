namespace Movra.Game;

/// <summary>Stands still and can't be targeted, because the unit doesn't take part in the battle yet.</summary>
public sealed class XNotInitState(string name, BehaviorController ctrl) : XIdleState(name, ctrl)
{
    public override bool IsTrackable() => false;
}
