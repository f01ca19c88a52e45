namespace Movra.Game;

/// <summary>
/// Revives the unit with part of its health, on the other side if "reborn_change_camp" is 1. The unit takes no damage
/// in this state.
/// </summary>
public sealed class XRebornState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    private float m_timeOver;

    public override bool IsCanUseActivateSkill() => true;

    public override CastPolicy CastingPolicy => CastPolicy.Paused;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        SetSolid(true);
        m_eventCtrl.SetEventListener("damage_modify", m_behaviorCtrl, BlockAllDamage);
        m_animCtrl.Reborn();
        if (cfg.GetInt("reborn_change_camp") == 1)
            GlobalManager.instance.currentBattleState!.CaptureHero(unitObject);
        m_propCtrl.SetInt("hp",
            (int)MathF.Round(XEffect.GetAddValue(cfg, cfg.GetInt("level", 1)) * m_combatCtrl.GetMaxHP()));
        m_avatarCtrl.AddFX(Sender, cfg.GetString("fx_id_2"));
        ApplyEffects(unitObject);
        m_timeOver = GetTime() + m_animCtrl.GetAnimationLength("Death");
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_timeOver)
            m_behaviorCtrl.Alert();
    }

    public override void End()
    {
        m_eventCtrl.RemoveEventListener("damage_modify", m_behaviorCtrl, BlockAllDamage);
        base.End();
    }

    private static void BlockAllDamage(XEvent e) => (e.ps.GetObject("damage_result") as DamageCalContext)?.value = 0;
}
