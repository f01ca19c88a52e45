namespace Movra.Game;

/// <summary>Kills its bearer when its time is up; a captive already when nobody is left for him to fight.</summary>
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
        // One who is reborn keeps his effects, and mustn't die of this one again.
        Stop();
    }
}
