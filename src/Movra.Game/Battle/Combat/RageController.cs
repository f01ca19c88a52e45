namespace Movra.Game;

/// <summary>Reduces a hero's rage by one for each second in which the rage hasn't changed.</summary>
public sealed class RageController : XBattleSmartBehaviour
{
    private const float m_reduceRageInterval = 1;

    private PropController m_propCtrl = null!;
    private float m_nextReduceRageTime;

    protected override void OnStart()
    {
        m_propCtrl = Object.GetPropController();
        m_propCtrl.SetPropertyChangeEventListener("rage", this,
            _ => m_nextReduceRageTime = GetTime() + m_reduceRageInterval);
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
    }

    protected override void OnLateLogicFrameUpdate()
    {
        if (GetTime() < m_nextReduceRageTime || m_propCtrl.GetInt("rage") is not (> 0 and var rage))
            return;
        // Keeps full rage in battles between teams, because a rage skill needs all of it and may have to wait for the
        // player's tap.
        if (GlobalManager.instance.currentBattleState is TeamBattleState
            && rage == Object.GetCombatController().GetMaxRage())
            return;
        m_propCtrl.SetInt("rage", rage - 1);
        if (rage == 1 && Object.GetActiveSkillController().IsActiveSkillState())
            Object.Need<SkillBehaviorController>().Alert();
    }

    private void CheckFreeze(XEvent e) => this.SyncFreeze();
}
