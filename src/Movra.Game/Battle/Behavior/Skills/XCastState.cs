namespace Movra.Game;

/// <summary>A part of the cast of "skill_prop", timed by events on the skill's clip.</summary>
public abstract class XCastState(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl)
{
    protected JsonTree m_skillProp = JsonTree.Empty;

    public string skillID => m_skillProp.GetString("skill_id") is { Length: > 0 } id ? id : m_skillProp.GetString("id");

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_skillProp = Tree("skill_prop");
        if (!m_behaviorCtrl.isNoMove && cfg.GetObject("refPos") is Vector3 refPos)
            unitObject.LookAtGroundPosition(refPos);
    }

    /// <summary>Who is stunned, thrown or killed loses his cast.</summary>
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
    /// Does something some seconds into the clip, or at its end for a negative time, unless the state ends before.
    /// </summary>
    protected void Schedule(float time, CsCallbackFunc step) => m_skillAnimCtrl.AddAnimationEvent(time, step);
}
