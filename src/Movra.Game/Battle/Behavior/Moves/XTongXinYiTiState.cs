/*
 * Keeps the unit invisible at its target's position until the time runs out or the target dies.
 * Start hides the unit, listens for the target's death and attaches the effects; OnSmartUpdate
 * makes the unit follow. Timeout, death, a missing target and End all lead to Appear, which
 * m_isHidden lets undo the hiding just once per run.
 */
namespace Movra.Game;

/// <summary>
/// Hides the unit inside its target for "keep_time" seconds and applies effects to the target during that time. The
/// unit then reappears on its own cell.
/// </summary>
public sealed class XTongXinYiTiState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    /// <summary>
    /// Ids of the effects that this state added, so that Appear can remove them from the target.
    /// </summary>
    private readonly List<string> m_effectUIDs = [];
    private SceneObject? m_target;
    private float m_overTime;
    private bool m_isHidden;

    public override CastPolicy CastingPolicy => CastPolicy.Paused;

    public override bool IsTrackable() => false;

    public override bool IsCanUseActivateSkill() => false;

    public override bool IsCanPauseAnimation() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        // Must be set before the target check, because Appear does nothing while it is false.
        m_isHidden = true;
        m_animCtrl.Pause();
        m_avatarCtrl.SetVisible(false);
        if ((m_target = FirstTarget) == null)
        {
            Appear(XEvent.Empty);
            return;
        }

        if (FxHelper.TypeOf(cfg.GetString("fx_id")) == "attach")
            m_avatarCtrl.AddFX(Sender, cfg.GetString("fx_id"));
        else
            PlaceFx("fx_id", Position, Sender);
        m_target.GetEventController().SetEventListener("die", m_behaviorCtrl, Appear);
        Recorder.RecordHidden(unitObject);
        foreach (var effect in cfg.GetStringList("attach_effect_id"))
            m_effectUIDs.Add(AddObjectEffecTo(m_target, effect));
        m_overTime = GetTime() + cfg.GetFloat("keep_time");
    }

    public override void OnSmartUpdate()
    {
        // After the unit reappears, the state waits for the animation event that calls Finish, and
        // must not pull the unit back to the target.
        if (!m_isHidden)
            return;
        if (GetTime() > m_overTime || m_target.IsNullOrDead())
            Appear(XEvent.Empty);
        else
            unitObject.SetPosition(m_target!.GetPosition());
    }

    public override void End()
    {
        base.End();
        Appear(XEvent.Empty);
    }

    private void Appear(XEvent e)
    {
        if (!m_isHidden)
            return;
        // Cleared first, so that a call during or after the cleanup returns at once.
        m_isHidden = false;
        if (IsRunning)
            m_animCtrl.AddAnimationEvent(1, _ => Finish());
        // If the unit has no cell in the formation (-1), it reappears where it last followed the
        // target.
        if (GlobalManager.instance.GetCurrentFormationController(unitObject)!.FindPositionInFormation(
            unitObject) is not -1 and var homeCell)
            unitObject.SetPosition(Grid.GetGridCenter(homeCell));
        Recorder.RecordSetPosition(unitObject, Position);
        m_avatarCtrl.SetVisible(true);
        m_avatarCtrl.AddFX(Sender, m_statePs.GetString("complete_fx_id"));
        if (m_target != null)
        {
            m_target.GetEventController().RemoveEventListener("die", m_behaviorCtrl, Appear);
            m_effectUIDs.ForEach(m_target.GetEffectController().RemoveEffect);
        }

        m_effectUIDs.Clear();
        Recorder.RecordCancelHidden(unitObject);
        m_animCtrl.ResumeCurrentAnimation();
    }
}
