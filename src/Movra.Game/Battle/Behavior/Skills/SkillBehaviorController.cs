namespace Movra.Game;

/// <summary>Runs a unit's blows, beside its body: it looks for a target, prepares a skill, executes it.</summary>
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
