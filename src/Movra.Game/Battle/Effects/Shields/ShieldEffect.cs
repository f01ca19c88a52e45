namespace Movra.Game;

/// <summary>Takes up to an amount from each hit.</summary>
public abstract class ShieldEffect : HitEffect
{
    protected float m_decreaseValue;

    /// <param name="isLimited">What it takes uses it up.</param>
    protected ShieldEffect(JsonTree prop, string kind, bool isLimited) : base(prop, kind) =>
        (m_decreaseValue, IsLimited) = (Value, isLimited);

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
