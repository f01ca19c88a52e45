namespace Movra.Game;

/// <summary>
/// Kills the affected unit after "keep_time" seconds. A captive dies earlier if it has no enemies left.
/// </summary>
public sealed class DeathEffect : XObjectEffect
{
    private readonly float m_deathTime;

    public DeathEffect(JsonTree prop) : base(prop) => m_deathTime = GetTime() + keep_time;

    private FormationController OtherSide =>
        (Combat.camp == Battle.aPlayerCamp ? Battle.bPlayerFormation : Battle.aPlayerFormation)!;

    public override void SmartUpdate()
    {
        if (GetTime() < m_deathTime && !(m_master.IsCaptive() && OtherSide.Count == 0))
            return;
        Behavior.OnDeath(m_attacker);
        // Ends the effect now, because a revived unit keeps its effects and would be killed again.
        Stop();
    }
}
