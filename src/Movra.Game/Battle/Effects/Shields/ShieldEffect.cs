namespace Movra.Game;

/// <summary>
/// Base of shields, which absorb damage up to a fixed amount, or up to a share of the affected unit's health at the
/// time of casting.
/// </summary>
public abstract class ShieldEffect : HitEffect
{
    private float m_decreaseValue;

    /// <param name="isLimited">Whether the shield is used up by the damage that it absorbs. Otherwise it absorbs the
    /// same amount from every hit.</param>
    protected ShieldEffect(JsonTree prop, string kind, bool isLimited) : base(prop, kind)
    {
        (m_decreaseValue, IsLimited) = (Value, isLimited);
        if ((UNIT)prop.GetInt("unit") == UNIT.PERCENT)
            m_decreaseValue *= prop.GetInt("base_current_hp") == 1 ? Combat.GetHP() : Combat.GetMaxHP();
    }

    protected bool IsLimited { get; }

    public sealed override void SmartUpdate()
    {
        if (state == STATE.STARTED && IsLimited && m_decreaseValue <= 0)
            Stop();
        else
            base.SmartUpdate();
    }

    protected abstract void OnAbsorbed(float amount);

    protected sealed override void Modify(DamageCalContext hit)
    {
        if (m_decreaseValue <= 0)
            return;
        var absorbed = Math.Min(m_decreaseValue, hit.value);
        hit.value = (int)(hit.value - absorbed);
        if (IsLimited)
            m_decreaseValue -= absorbed;
        OnAbsorbed(absorbed);
    }
}
