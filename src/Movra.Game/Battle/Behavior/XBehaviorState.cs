namespace Movra.Game;

/// <summary>A state of a unit's <see cref="BehaviorController"/>.</summary>
public abstract class XBehaviorState(string name, BehaviorController ctrl) : XUnitState(name, ctrl.Object)
{
    /// <summary>What a state means for the unit's skills.</summary>
    public enum CastPolicy
    {
        Allowed,

        /// <summary>None begins; one that is under way waits.</summary>
        Paused,

        /// <summary>None begins; one that is under way is lost.</summary>
        Interrupted,
    }

    public virtual CastPolicy Casts => CastPolicy.Allowed;

    protected bool IsRunning => state != STATE.STOP;

    protected IReadOnlyList<SceneObject?> Targets =>
        m_statePs.GetObject("targets") as IReadOnlyList<SceneObject?> ?? [];

    /// <summary>The first of "targets" while it lives.</summary>
    protected SceneObject? FirstTarget => Targets is [var first, ..] && !first.IsNullOrDead() ? first : null;

    /// <summary>
    /// Gives way to the unit's last or default state, unless another one has taken over already, such as its death.
    /// </summary>
    protected void Finish()
    {
        if (IsRunning)
            m_behaviorCtrl.ResumeLastState();
    }

    /// <summary>Plays a clip of the body.</summary>
    /// <returns>When it is over.</returns>
    protected float Play(string clip, string? sound = null, bool restart = false)
    {
        if (m_animCtrl.HaveState(clip))
            m_animCtrl.Play(clip, restart, sound is null ? null : JsonTree.Create("sound", sound, "auto_free", true));
        return GetTime() + m_animCtrl.GetAnimationLength(clip);
    }

    /// <summary>Attaches the effect that a key of the configuration names, if any.</summary>
    protected string AttachFx(string key) => m_avatarCtrl.AddFX(unitObject, m_statePs.GetString(key));

    protected void PlaceFx(string key, Vector3 at, SceneObject? sender)
    {
        if (m_statePs.GetString(key) is { Length: > 0 } fx)
            FxHelper.CreateSceneFx(fx, at, sender);
    }

    /// <summary>Lays the effects of "attach_effect_id" on a unit.</summary>
    protected void ApplyEffects(SceneObject target)
    {
        foreach (var effect in m_statePs.GetStringList("attach_effect_id"))
            AddObjectEffecTo(target, effect);
    }

    /// <summary>Blinks to a place and faces along the field there.</summary>
    protected void TeleportTo(Vector3 pos) =>
        m_movCtrl.Teleport(pos, pos + GlobalManager.GetCampAttackDirection(unitObject));

    /// <summary>A list of two numbers; a row that lacks it is reported.</summary>
    protected (int First, int Second)? PairOf(JsonTree row, string key)
    {
        if (row.GetIntList(key) is [var first, var second, ..])
            return (first, second);
        GlobalManager.LogError($"{name} needs two values of \"{key}\" in the row {row.GetString("id")}");
        return null;
    }
}
