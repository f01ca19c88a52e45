namespace Movra.Game;

/// <summary>
/// Base of the states in both of a unit's state machines. "sender" in a state's configuration is the unit whose effect
/// or skill started the state. It counts as the attacker.
/// </summary>
public abstract class XUnitState(string name, SceneObject unit) : IState(name)
{
    protected readonly SceneObject unitObject = unit;
    protected readonly BehaviorController m_behaviorCtrl = unit.GetBehaviorController();
    protected readonly MoveController m_movCtrl = unit.GetMoveController();
    protected readonly AnimationController m_animCtrl = unit.GetAnimationController();
    protected readonly SkillAnimationController m_skillAnimCtrl = unit.GetComponent<SkillAnimationController>()!;
    protected readonly AvatarController m_avatarCtrl = unit.GetAvatarController();
    protected readonly PropController m_propCtrl = unit.GetPropController();
    protected readonly EventController m_eventCtrl = unit.GetEventController();

    // Null for units in a replay, which only repeat recorded events.
    protected readonly CombatController m_combatCtrl = unit.FindCombatController()!;
    protected readonly EffectController m_effectCtrl = unit.FindEffectController()!;

    protected static PlaybackRecorder Recorder => GlobalManager.instance.playbackRecorder;

    protected static GridManager Grid => GridManager.instance;

    protected JsonTree m_statePs => state_ps ?? JsonTree.Empty;

    protected SceneObject? Sender => m_statePs.GetSceneObject("sender");

    protected Vector3 Position => unitObject.GetPosition();

    /// <summary>How far the unit's attacks reach.</summary>
    protected int Reach => m_propCtrl.GetInt("formation_row");

    /// <summary>Whether the unit is the hero that the player controls in the city.</summary>
    protected bool IsCityHero => InputMgr.instance != null && InputMgr.instance.m_mainHero == unitObject;

    /// <summary>Whether the unit follows the paths of the city, as the player's hero and the raiders do.</summary>
    protected bool UsesPathfinding => IsCityHero || m_behaviorCtrl.behaviorID == BehaviorController.RaiderBehaviorId;

    public virtual bool IsTrackable() => true;

    public virtual bool IsCanUseActivateSkill() => true;

    public virtual bool IsCanPauseAnimation() => true;

    /// <returns>The new effect's uid, or an empty string if the effect was refused.</returns>
    public string AddObjectEffecTo(SceneObject target, string effect_id) => AddObjectEffecTo(target, effect_id, Sender);

    public DAMAGE_TYPE GetDamageType()
    {
        if (m_statePs.GetInt("damage_type") is not 0 and var damageType)
            return (DAMAGE_TYPE)damageType;
        if (m_statePs.GetSubJsonTree("skill_prop") is { } skill)
            return (DAMAGE_TYPE)skill.GetInt("damage_type");
        GlobalManager.LogError($"bad damage type {m_statePs}");
        return DAMAGE_TYPE.PHYSICAL_ATTACK;
    }

    public DamageCalResult DoDamage(SceneObject target, float depth, int direct_dmg = 0, int extra_dmg = 0)
    {
        var context = DamageObject.GetDamageContext(EffectBuilder.ReadAttackContext(m_statePs))
            with { damageType = GetDamageType(), directDmgValue = direct_dmg, addDmgValue = extra_dmg };
        return CombatController.DoDamage(target, context, depth);
    }

    protected string AddObjectEffecTo(SceneObject target, string effect_id, SceneObject? source) =>
        EffectBuilder.AddXObjectEffect(
            source, target, effect_id, GetTree("skill_prop"), m_statePs.GetString("camp"),
            m_statePs.GetString("attacker_id"), m_statePs.GetString("attacker_uid"), GetTree("attacker_naked_ncp"),
            GetTree("attacker_naked_ncp_2"), GetTree("effect_ecp"), GetTree("effect_ecp_p"),
            m_statePs.GetInt("attacker_level"), null);

    protected JsonTree GetTree(string key) => m_statePs.GetSubJsonTree(key) ?? JsonTree.Empty;

    /// <summary>Returns the name of the sound that the unit's model has for a clip.</summary>
    protected string GetSoundName(string clip) => $"{m_propCtrl.GetString("res_path")}_s_{clip.ToLowerInvariant()}";
}
