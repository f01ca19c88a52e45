namespace Movra.Game;

/// <summary>
/// Base of the two stages of casting a skill. Their steps are scheduled on the skill's animation clip.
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

    /// <summary>Breaks off the cast if the unit has been stunned, thrown or killed.</summary>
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
    /// Runs a step some seconds into the clip, or at the clip's end for a negative time, unless the state ends first.
    /// </summary>
    protected void Schedule(float time, CsCallbackFunc step) => m_skillAnimCtrl.AddAnimationEvent(time, step);
}
