namespace Movra.Game;

/// <summary>
/// Keeps the unit dead for a fixed time, then revives it with full health. The unit waits at the spawn point
/// "relive_sp", if there is one.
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
        // Leaves this state first, because a dead unit can't be healed.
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
