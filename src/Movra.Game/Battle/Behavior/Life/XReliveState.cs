namespace Movra.Game;

/// <summary>
/// Counts as dead for a time, at the spawn point "relive_sp" if there is one, and returns in full health.
/// </summary>
public sealed class XReliveState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    private float m_overTime;

    public override bool IsCanPauseAnimation() => false;

    public override bool CanTransferTo(string new_state, JsonTree ps) => new_state == "Alert";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_overTime = GetTime() + ConfigManager.misc.GetFloat("arena_relive_time", 10);
        m_avatarCtrl.SetVisible(true);
        if (cfg.GetSceneObject("relive_sp") is { } spawnPoint)
            unitObject.SyncTransform(spawnPoint);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_overTime)
            Relive();
    }

    public void Relive()
    {
        // In this order: the dead aren't healed.
        m_behaviorCtrl.Alert();
        m_combatCtrl.RestoreHP(true);
    }

    public override void End()
    {
        m_avatarCtrl.SetVisible(true);
        SetSolid(true);
        base.End();
    }
}
