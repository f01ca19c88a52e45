namespace Movra.Game;

/// <summary>A state of a unit's <see cref="BehaviorController"/>.</summary>
public abstract class XBehaviorState(string name, BehaviorController ctrl) : XUnitState(name, ctrl.Object)
{
    /// <summary>How a state affects the unit's skills.</summary>
    public enum CastPolicy
    {
        Allowed,

        /// <summary>No skill can start. A skill in progress waits.</summary>
        Paused,

        /// <summary>No skill can start. A skill in progress is cancelled.</summary>
        Interrupted,
    }

    public virtual CastPolicy CastingPolicy => CastPolicy.Allowed;

    protected bool IsRunning => state != STATE.STOP;

    protected IReadOnlyList<SceneObject?> Targets =>
        m_statePs.GetObject("targets") as IReadOnlyList<SceneObject?> ?? [];

    /// <summary>The first of "targets", or null if that unit is dead.</summary>
    protected SceneObject? FirstTarget => Targets is [var first, ..] && !first.IsNullOrDead() ? first : null;

    /// <summary>
    /// Returns to the unit's previous or default state, unless another state, such as death, has already replaced this
    /// one.
    /// </summary>
    protected void Finish()
    {
        if (IsRunning)
            m_behaviorCtrl.ResumeLastState();
    }

    /// <summary>Plays an animation clip of the unit, if the unit's model has it.</summary>
    /// <returns>The time at which the clip ends.</returns>
    protected float Play(string clip, string? sound = null, bool restart = false)
    {
        if (m_animCtrl.HaveState(clip))
            m_animCtrl.Play(clip, restart, sound is null ? null : JsonTree.Create("sound", sound, "auto_free", true));
        return GetTime() + m_animCtrl.GetAnimationLength(clip);
    }

    /// <summary>
    /// Attaches the visual effect whose id the state's configuration contains under the given key. Returns the effect's
    /// uid.
    /// </summary>
    protected string AttachFx(string key) => m_avatarCtrl.AddFX(unitObject, m_statePs.GetString(key));

    protected void PlaceFx(string key, Vector3 position, SceneObject? sender)
    {
        if (m_statePs.GetString(key) is { Length: > 0 } fx)
            FxHelper.CreateSceneFx(fx, position, sender);
    }

    /// <summary>Applies the effects listed in "attach_effect_id" to a unit.</summary>
    protected void ApplyEffects(SceneObject target)
    {
        foreach (var effect in m_statePs.GetStringList("attach_effect_id"))
            AddObjectEffecTo(target, effect);
    }

    /// <summary>Teleports the unit and turns it in the direction in which its side attacks.</summary>
    protected void TeleportTo(Vector3 pos) =>
        m_movCtrl.Teleport(pos, pos + GlobalManager.GetCampAttackDirection(unitObject));

    /// <summary>
    /// Returns the first two numbers of a list in a table row, or null after logging that they are missing.
    /// </summary>
    protected (int First, int Second)? GetPair(JsonTree row, string key)
    {
        if (row.GetIntList(key) is [var first, var second, ..])
            return (first, second);
        GlobalManager.LogError($"{name} needs two values of \"{key}\" in the row {row.GetString("id")}");
        return null;
    }
}
