namespace Movra.Game;

/// <summary>
/// Base of the two stages of using a skill: preparing it and executing it. Both stages time their actions by the
/// skill's animation clip.
/// </summary>
public abstract class XCastState(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl)
{
    protected JsonTree m_skillProp = JsonTree.Empty;

    public string skillID => m_skillProp.GetString("skill_id") is { Length: > 0 } id ? id : m_skillProp.GetString("id");

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_skillProp = GetTree("skill_prop");
        if (!m_behaviorCtrl.isNoMove && cfg.GetObject("refPos") is Vector3 refPos)
            unitObject.LookAtGroundPosition(refPos);
    }

    /// <summary>Cancels the skill if the unit has been stunned, thrown or killed.</summary>
    public override void OnSmartUpdate()
    {
        if (m_behaviorCtrl.InterruptsCast)
            m_skillBehaviorCtrl.Alert();
    }

    public override void End()
    {
        base.End();
        m_skillAnimCtrl.ClearAnimationEvent();
    }

    /// <summary>
    /// Calls a method when the clip reaches the given time in seconds, or its end if the time is negative. The call is
    /// dropped if the state ends first.
    /// </summary>
    protected void Schedule(float time, CsCallbackFunc action) => m_skillAnimCtrl.AddAnimationEvent(time, action);
}
