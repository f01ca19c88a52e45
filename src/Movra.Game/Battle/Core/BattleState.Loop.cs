namespace Movra.Game;

// Runs the steps of the fight and handles its time limit and its end.
public abstract partial class BattleState
{
    /// <summary>
    /// The maximum number of steps in a frame. A battle without graphics runs in a single frame, unless it needs more
    /// steps than this.
    /// </summary>
    private const int MaxStepsPerFrame = 10_000;

    private SceneObject? m_loser;
    private bool m_isCallbattleOverCb;
    private float m_battleStartTime;
    private float m_battleTime;
    private float m_combatFreezeKeepTime;
    private float m_lastCombatFreezeTime;

    /// <summary>The side that has won, if any.</summary>
    public SceneObject? winner { get; private set; }

    /// <summary>The number of steps since the fight began.</summary>
    public int tickCount { get; private set; }

    /// <summary>The duration of the fight in seconds, without the time during which rage skills froze it.</summary>
    public float useBattleTimeF => m_battleTime - m_battleStartTime;

    public int useBattleTime => (int)MathF.Round(useBattleTimeF);

    public int remainingBattleTime => maxBattleTime - useBattleTime;

    public virtual int countDownTime => remainingBattleTime;

    public override void OnRenderFrameUpdate()
    {
        if (!startOK)
            return;
        var remainingSteps = BattleTimeMgr.instance.GetNeedUpdateTimes();
        for (; m_isCallbattleOverCb && remainingSteps > 0; remainingSteps--)
            StepAftermath();
        for (var steps = 0; remainingSteps > 0 && steps < MaxStepsPerFrame && battleState == BATTLE_STATE.START
            && state == STATE.START; steps++)
        {
            if (!BattleMgr.instance.isNoGraphics)
                remainingSteps--;
            Step();
        }
    }

    /// <summary>Ends the fight. The result is reported at the end of the current step.</summary>
    public void MarkGameOver(SceneObject? winner, SceneObject? loser)
    {
        (this.winner, m_loser) = (winner, loser);
        battleState = BATTLE_STATE.END;
    }

    /// <summary>Ends the fight without a result.</summary>
    public virtual void ForceLeaveBattlefield() => battleState = BATTLE_STATE.END;

    /// <summary>Called when a unit dies.</summary>
    public virtual void OnDie(XEvent e)
    {
    }

    public override void Pause()
    {
        if (IsPause())
            return;
        base.Pause();
        Log.Info("battle state: Pause" + Time.Frame);
        Game.battleEventService.FireEvent("battle_pause", JsonTree.Empty);
        BatteryMgr.instance.OnBattlePause();
    }

    public override void Resume()
    {
        if (!IsPause())
            return;
        Log.Info("battle state: Resume" + Time.Frame);
        BatteryMgr.instance.OnBattleResume();
        base.Resume();
        Game.battleEventService.FireEvent("battle_resume", JsonTree.Empty);
    }

    /// <summary>Called once in each battle, at the end of the step in which the fight has ended.</summary>
    protected virtual void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        battleState = BATTLE_STATE.END;
        UIMgr.instance.eventService.FireEvent("battle_over", JsonTree.Empty);
        Game.battleEventService.FireEvent("battle_over", JsonTree.Empty);
        // Removes the visual effects, which would otherwise hang in the air.
        FxBuilder.instance.FreeAllFxEffect();
        // Lights up the scene, because a rage skill that wins the fight may never report the end of its freeze.
        ScreenEffectManager.instance.ShowScreenDimmed(false);
        Game.playbackRecorder.RecordBattleResule(winner, loser);
    }

    /// <summary>Called at the beginning of the first step. Subclasses can already end the fight here.</summary>
    protected virtual void OnFirstStep()
    {
    }

    /// <summary>Called before each step. Subclasses can inform the player about the fight here.</summary>
    protected virtual void OnStep()
    {
    }

    /// <summary>
    /// Runs a step after the end of the fight. Only animations continue: the last victims fall and fade out, and the
    /// winners cheer.
    /// </summary>
    private void StepAftermath()
    {
        foreach (var unit in AllUnits().ToList())
        {
            if (unit.GetComponent<XObjectController>() is not { } components)
                continue;
            foreach (var component in (ReadOnlySpan<XBattleSmartBehaviour>)[components.animationCtrl!,
                components.skillAnimationCtrl!,
                components.avatarCtrl!])
            {
                component.ManualUpdate();
                component.ManualStartStepRoutine();
            }
            if (components.behaviourCtrl!.currentState is XHappyState or XDeathState { isWaitForReborn: false })
                components.behaviourCtrl.Think();
        }
        TweenRunner.Current.StepManual(BattleTimeMgr.instance.deltaTime);
        BattleTimeMgr.instance.ManualUpdate();
    }

    protected void InitBattleTime()
    {
        m_battleStartTime = m_battleTime = GetTime();
        m_combatFreezeKeepTime = m_lastCombatFreezeTime = tickCount = 0;
        Game.battleEventService.SetEventListener("freeze_combat_state_start", null, OnFreezeStart);
        Game.battleEventService.SetEventListener("freeze_combat_state_end", null, OnFreezeEnd);
    }

    private void OnFreezeStart(XEvent e) => m_lastCombatFreezeTime = GetTime();

    private void OnFreezeEnd(XEvent e) => m_combatFreezeKeepTime += GetTime() - m_lastCombatFreezeTime;

    private void Step()
    {
        var clock = BattleTimeMgr.instance;
        if (tickCount == 0)
            OnFirstStep();
        BattleMgr.instance.battleUserInputMgr.Update(clock.frameCount, aPlayerFormation);
        if (!CombatFreezeManager.instance.IsCombatFreezeState())
            m_battleTime = GetTime() - m_combatFreezeKeepTime;
        if (maxBattleTime > 0 && battleState == BATTLE_STATE.START && !IsPlayBackState() && remainingBattleTime < 1)
            MarkGameOver(bPlayer, aPlayer);
        OnStep();
        BattleMgr.instance.BattleMainUpdate();
        tickCount++;
        clock.ManualUpdate();
        // Removes destroyed objects after every step and not after every frame, because a frame can run several steps.
        GameHost.Current.DestroyDueObjects();
        if (battleState != BATTLE_STATE.END || m_isCallbattleOverCb)
            return;
        m_isCallbattleOverCb = true;
        try
        {
            OnBattleOver(winner, m_loser);
        }
        catch (Exception e)
        {
            Abort(e);
        }
    }
}
