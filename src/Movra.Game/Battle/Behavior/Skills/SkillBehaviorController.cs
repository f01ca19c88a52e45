namespace Movra.Game;

/// <summary>
/// The state machine for a unit's skills: it waits for a target, prepares a skill and executes it. The unit's movement
/// has a state machine of its own, the <see cref="BehaviorController"/>.
/// </summary>
public sealed class SkillBehaviorController : UnitStateMachine<XSecondBehaviorState>
{
    protected override void AddStates()
    {
        fsm.AddState(new XIdle2State("Idle", this));
        fsm.AddState(new XAlert2State("Alert", this));
        fsm.AddState(new XSkillExecuteState("SkillExecute", this));
        fsm.AddState(new XSkillPrepareState("SkillPrepare", this));
        fsm.AddState(new XBackToWarehouseState("BackToWarehouse", this));
        SetDefaultState("Alert");
    }
}
