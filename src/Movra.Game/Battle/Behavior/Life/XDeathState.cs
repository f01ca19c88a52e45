namespace Movra.Game;

/// <summary>
/// Plays the death animation. Afterwards an effect may revive the unit. Otherwise the unit fades out and leaves the
/// battle.
/// </summary>
public sealed class XDeathState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    private const float FadeTime = 2;

    private Phase m_state;
    private float m_overTime;
    private JsonTree? m_rebornPs;

    private enum Phase
    {
        DEATH,
        FADE_OUT,
        DESTROY,
    }

    public bool isWaitForReborn { get; private set; }

    /// <summary>Whether the unit will be revived without changing sides.</summary>
    public bool WillReviveOnOwnSide => isWaitForReborn && m_rebornPs?.GetInt("reborn_change_camp") != 1;

    private FormationController? Formation =>
        GlobalManager.instance.currentBattleState is { aPlayerFormation: not null }
            ? GlobalManager.instance.GetCurrentFormationController(unitObject)
            : null;

    public override bool CanTransferTo(string new_state, JsonTree ps) => new_state is "Relive" or "Reborn";

    public override void Start(JsonTree cfg)
    {
        SetSolid(false);
        isWaitForReborn = false;
        base.Start(cfg);
        m_propCtrl.SetInt("rage", 0);
        m_propCtrl.SetInt("hp", 0);
        m_avatarCtrl.HiddenCombatBloodBar();
        (m_state, m_overTime) = m_propCtrl.GetString("monster_type") is "fence" or "tree" or "tower"
            ? (Phase.FADE_OUT, 0)
            : (Phase.DEATH, GetTime() + m_animCtrl.GetAnimationLength("Death"));

        var deathInfo = DeathInfo.Allocate();
        unitObject.RaiseEvent("reborn", "death_info", deathInfo);
        (isWaitForReborn, m_rebornPs) = (deathInfo.isReborn, deathInfo.ps);
        DeathInfo.Free(deathInfo);
        Recorder.RecordHeroDeath(unitObject, isWaitForReborn);
        if (!isWaitForReborn || m_rebornPs?.GetInt("reborn_change_camp") == 1)
        {
            var eventArgs = JsonTree.Create("gameObject", unitObject, "killer", cfg.GetObject("killer"));
            m_eventCtrl.FireEvent("die", eventArgs);
            GlobalManager.instance.battleEventService.FireEvent("die", eventArgs);
        }

        if (!isWaitForReborn)
        {
            if (unitObject.IsCaptive())
                ReturnToOwnSide();
            ClearEffects();
            Grid.ClearStandPos(unitObject);
        }

        Play("Death", GetSoundName("Death"));
    }

    public override void OnSmartUpdate()
    {
        if (m_state == Phase.DESTROY || GetTime() <= m_overTime)
            return;
        if (m_state == Phase.FADE_OUT)
        {
            m_state = Phase.DESTROY;
            Formation?.RemoveHero(unitObject);
            ObjectBuilder.instance.DestroyXObject(unitObject);
        }
        else if (isWaitForReborn)
        {
            GlobalManager.instance.battleEventService.FireEvent("request_relive",
                JsonTree.Create("gameObject", unitObject));
            // Wraps the configuration in a new tree, because the state machine writes into it and the effect still
            // needs the original.
            m_behaviorCtrl.GotoState("Reborn", new JsonTree { prototype = m_rebornPs });
        }
        else
        {
            (m_state, m_overTime) = (Phase.FADE_OUT, GetTime() + FadeTime);
            m_avatarCtrl.FadeOut(FadeTime);
        }
    }

    private void ReturnToOwnSide()
    {
        Formation?.RemoveHero(unitObject);
        m_combatCtrl.SetCamp(m_propCtrl.GetString("old_camp"));
        Formation?.AddHero(unitObject);
    }
}
