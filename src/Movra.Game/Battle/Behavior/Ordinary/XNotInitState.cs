namespace Movra.Game;

/// <summary>Stands, and is no part of the battle yet.</summary>
public sealed class XNotInitState(string name, BehaviorController ctrl) : XIdleState(name, ctrl)
{
    public override bool IsTrackable() => false;
}
