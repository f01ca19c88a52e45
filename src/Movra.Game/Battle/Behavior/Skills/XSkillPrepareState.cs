/*
 * Runs the wind-up of a skill: Start plays the clip, may choose targets, and schedules the
 * teleport, the effects and the change to "SkillExecute". ChooseTargets has to run before the
 * scheduling, because ScheduleTeleport and ScheduleFx read the area, targets and spots that it
 * finds. It also stores them in the configuration, which the next state receives. End tells a
 * finished stage from a cancelled one by m_isReady, and only a cancelled one removes the unit's
 * own attached visual effects and raises the "broken" event.
 */
namespace Movra.Game;

/// <summary>
/// The first stage of using a skill, before the hit. If any state other than "SkillExecute" follows, the skill is
/// cancelled.
/// </summary>
public sealed class XSkillPrepareState(string name, SkillBehaviorController ctrl) : XCastState(name, ctrl)
{
    private const string ExecuteState = "SkillExecute";

    private readonly List<string> m_addSelfFxUIDList = [];
    /// <summary>
    /// Null unless this cast has found targets. Start doesn't clear m_targets and m_spots, so they
    /// may still hold an earlier cast's results while this is null.
    /// </summary>
    private SkillFindTargetsResult? m_area;
    private List<SceneObject> m_targets = [];
    private List<Vector3> m_spots = [];
    private bool m_isReady;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        // A finished stage leaves its uids in the list. Without this, a later cancelled cast would
        // also remove that earlier cast's effects.
        m_addSelfFxUIDList.Clear();
        (m_area, m_isReady) = (null, false);
        var action = m_skillProp.GetString("execute_action_id");
        // Without a "sound_id", the clip "Skill1" of a model "hero" gets the sound
        // "hero_s_skill1".
        var sound = m_skillProp.GetString("sound_id") is { Length: > 0 } skillSound ? skillSound : GetSoundName(action);
        m_skillAnimCtrl.Play(action, true, JsonTree.Create("sound", sound, "auto_free", true));
        if (m_skillProp.GetString("select_target_time") == "prepare" && !ChooseTargets(cfg))
        {
            m_skillBehaviorCtrl.Alert();
            return;
        }

        ScheduleTeleport();
        foreach (var (_, entry) in m_skillProp.GetSubJsonTree("prepare_fx") ?? JsonTree.Empty)
            if (entry is JsonTree fx)
                ScheduleFx(fx.GetString("id"), fx.GetFloat("begin_time"), (FX_TARGET_TYPE)fx.GetInt("target_type"));
        if (m_skillProp.GetSubJsonTree("prepare_effect") is { } effects)
            ScheduleEffects(effects);
        Schedule(m_skillProp.GetFloat("prepare_action_keep_time"), _ =>
        {
            // Checks for an interruption only when the time is up. The flag must be set before
            // GotoState, because End depends on it to keep the configuration.
            m_isReady = !m_behaviorCtrl.InterruptsCast;
            m_skillBehaviorCtrl.GotoState(m_isReady ? ExecuteState : "Alert", m_isReady ? cfg : null);
        });
    }

    public override void End()
    {
        // Keeps the base from freeing the configuration, because the next state uses it too.
        if (m_isReady)
            state_ps = null;
        base.End();
        if (m_isReady)
            return;
        m_addSelfFxUIDList.ForEach(m_avatarCtrl.RemoveFX);
        unitObject.RaiseEvent("broken_skill_pre_state", "skill_id", skillID);
    }

    /// <summary>
    /// Fails if there is no living enemy or the search reports an error. A search that finds
    /// nothing but reports no error still succeeds.
    /// </summary>
    private bool ChooseTargets(JsonTree cfg)
    {
        var enemy = m_behaviorCtrl.refTarget;
        if (enemy.IsNullOrDead())
            return false;
        var area = XSkillExecuteState.FindTarget(unitObject, enemy!.GetPosition(), m_skillProp, out m_targets,
            out m_spots);
        if (area.error)
            return false;
        cfg.SetObject("findTargetResult", m_area = area);
        cfg.SetObject("targets", m_targets);
        cfg.SetObject("spots", m_spots);
        return true;
    }

    private void ScheduleTeleport()
    {
        var destinationType = m_skillProp.GetInt("teleport_target_type");
        if (destinationType <= 0)
            return;
        // Types 1 and 2 need a first target, 3 to 5 a point of the area, and higher ones a spot.
        // Type 2 with an empty target list gives null, so only the warning follows.
        var facedTarget = m_area != null && destinationType <= 2 ? m_targets.FirstOrDefault() : null;
        var destination = destinationType switch
        {
            1 => facedTarget?.GetFrontGridPosition(1),
            2 => facedTarget?.GetRearGridPosition(1),
            3 => m_area?.areaFront,
            4 => m_area?.areaCenter,
            5 => m_area?.areaFar,
            _ => m_area != null && m_spots.Count > 0 ? m_spots[0] : null,
        };
        // The goal is fixed here, so a target that moves before the teleport begins isn't
        // followed.
        if (destination is { } goal)
            Schedule(m_skillProp.GetFloat("teleport_begin_time"), _ => m_movCtrl.Teleport(goal, facedTarget));
        else
            Log.Warning("not found teleport pos");
    }

    private void ScheduleFx(string fx, float time, FX_TARGET_TYPE targetType)
    {
        if (targetType == FX_TARGET_TYPE.SELF && FxHelper.TypeOf(fx) == "attach")
            AttachTo(unitObject);
        else if (targetType == FX_TARGET_TYPE.SELF)
            Schedule(time, _ => FxHelper.CreateSceneFx(fx, Position, unitObject));
        if (m_area is not { } area)
            return;
        switch (targetType)
        {
            case FX_TARGET_TYPE.TARGET:
                m_targets.ForEach(AttachTo);
                break;
            case FX_TARGET_TYPE.AREA_FRONT:
                ShowAt(area.areaFront);
                break;
            case FX_TARGET_TYPE.AREA_CENTER:
                ShowAt(area.areaCenter);
                break;
            case FX_TARGET_TYPE.AREA_FAR:
                ShowAt(area.areaFar);
                break;
            case FX_TARGET_TYPE.AREA_SELECTED_POINT:
                m_spots.ForEach(ShowAt);
                break;
        }

        void ShowAt(Vector3 point) => Schedule(time, _ => FxHelper.CreateSceneFx(fx, point, unitObject));

        void AttachTo(SceneObject target) => Schedule(time, _ =>
        {
            // Checked when the effect begins, because the target may have died since it was
            // scheduled.
            if (target == null || target.IsCorpse() || target.IsDead())
                return;
            var uid = target.GetAvatarController().AddFX(unitObject, fx);
            // End removes only the effects on the unit itself. Those on other targets stay after a
            // cancelled cast.
            if (target == unitObject)
                m_addSelfFxUIDList.Add(uid);
        });
    }

    private void ScheduleEffects(JsonTree effects)
    {
        // These are read once for all effects, but the camp is read when each effect begins.
        var (id, uid, level) = (m_propCtrl.GetString("id"), m_propCtrl.GetString("uid"), m_propCtrl.GetInt("level"));
        var (ncp, ncp2) = (m_combatCtrl.GetNakedCp(), m_combatCtrl.GetNakedCp2());
        var (ecp, ecpPercent) = (m_combatCtrl.GetEcp(), m_combatCtrl.GetEcpPercent());
        foreach (var (_, entry) in effects)
            if (entry is JsonTree effect)
                Schedule(effect.GetFloat("begin_time"), _ => EffectBuilder.AddXObjectEffect(
                    unitObject, unitObject, effect.GetString("id"), m_skillProp, m_combatCtrl.camp, id, uid, ncp, ncp2,
                    ecp, ecpPercent, level, null));
    }
}
