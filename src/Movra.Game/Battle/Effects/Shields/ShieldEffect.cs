namespace Movra.Game;

/// <summary>
/// Base of shields. They absorb a fixed amount of damage, or a percentage of the unit's current or maximum health at
/// the time when the shield is created.
/// </summary>
public abstract class ShieldEffect : HitModifierEffect
{
    private float m_capacity;

    /// <param name="isLimited">Whether the shield is used up by the damage that it absorbs. Otherwise it absorbs the
    /// same amount from every hit.</param>
    protected ShieldEffect(JsonTree prop, string baseType, bool isLimited) : base(prop, baseType)
    {
        (m_capacity, IsLimited) = (Value, isLimited);
        if ((UNIT)prop.GetInt("unit") == UNIT.PERCENT)
            m_capacity *= prop.GetInt("base_current_hp") == 1 ? Combat.GetHP() : Combat.GetMaxHP();
    }

    protected bool IsLimited { get; }

    public sealed override void SmartUpdate()
    {
        if (state == STATE.STARTED && IsLimited && m_capacity <= 0)
            Stop();
        else
            base.SmartUpdate();
    }

    protected abstract void OnAbsorbed(float amount);

    protected sealed override void Modify(DamageCalContext hit)
    {
        if (m_capacity <= 0)
            return;
        var absorbed = Math.Min(m_capacity, hit.value);
        hit.value = (int)(hit.value - absorbed);
        if (IsLimited)
            m_capacity -= absorbed;
        OnAbsorbed(absorbed);
    }
}
