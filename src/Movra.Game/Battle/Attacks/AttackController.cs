namespace Movra.Game;

/// <summary>
/// Carries out the attack of a skill: its projectiles, hits and effects. The attack ends when no scheduled call and no
/// projectile is pending.
/// </summary>
public abstract partial class AttackController : XPauseable
{
    private const float s_maxLifeTime = 30;

    protected AttackContext m_attackCxt;

    private readonly List<AttackEvent> m_eventTable = [];
    private readonly CsCallbackFunc m_onBroken;
    private float m_maxLifeTime;
    private bool m_broken;
    private string m_brokenEvent = "";
    private int m_waitForFxFinishCallbackCount;

    /// <summary>
    /// Counts the attacks made with this pooled object, so that a late projectile isn't attributed to the next attack.
    /// </summary>
    private int m_attackNumber;

    protected AttackController(string type) => (attackType, m_onBroken) = (type, Broken);

    public enum STATE
    {
        START,
        END,
    }

    public STATE state { get; private set; } = STATE.END;

    public string attackType { get; }

    public AttackContext attackCxt
    {
        get => m_attackCxt;
        set => m_attackCxt = value;
    }

    protected SceneObject? Attacker => m_attackCxt.attacker;

    protected JsonTree Skill => m_attackCxt.skillProp;

    protected IReadOnlyList<SceneObject> Targets => m_attackCxt.targets ?? (IReadOnlyList<SceneObject>)[];

    protected IReadOnlyList<Vector3> Spots => m_attackCxt.spots ?? (IReadOnlyList<Vector3>)[];

    private string SkillID => Skill.GetString("id");

    public override void Init()
    {
        base.Init();
        m_eventTable.Clear();
        state = STATE.START;
        m_broken = false;
        m_waitForFxFinishCallbackCount = 0;
        TimeInit();
    }

    /// <summary>Restarts the time limit after which an unfinished attack is ended.</summary>
    public void TimeInit() => m_maxLifeTime = GetTime() + s_maxLifeTime;

    public void DoAttack()
    {
        Init();
        RunStep(_ => StartAttack());
    }

    public virtual void StartAttack()
    {
        AddMyselfEffect();
        CreateShakeFx();
        SetBrokenListener();
    }

    public void AttackEnd()
    {
        if (state == STATE.END)
            return;
        state = STATE.END;
        m_attackNumber++;
        RemoveBrokenListener();
        m_eventTable.Clear();
        ReportEnd(m_attackCxt, m_broken);
        AttackMgr.instance.Free(attackType, this);
    }

    /// <summary>
    /// Breaks off the attack by cancelling all scheduled calls. Projectiles already in flight still hit.
    /// </summary>
    public void Broken(XEvent e)
    {
        if (state == STATE.END)
            return;
        if (!IsAttackerDead() && m_eventTable.Count + m_waitForFxFinishCallbackCount > 0)
            Attacker!.RaiseEvent("broken_skill", "skill_id", SkillID);
        m_eventTable.Clear();
        m_broken = true;
    }

    /// <summary>Pauses or resumes the attack when a freeze of the battle begins or ends.</summary>
    public void CheckFreeze(XEvent e) => this.SetPaused(CombatFreezeManager.IsShouldBeFreeze(Attacker, SkillID));

    public bool IsAttackerDead() => Attacker.IsNullOrDead();

    /// <summary>Calls back after some seconds, or immediately for 0. The attack doesn't end before the call.</summary>
    public void DelayCall(float time, CsCallbackFunc f)
    {
        if (time <= 0)
            f(XEvent.Empty);
        else
            m_eventTable.Add(new AttackEvent(GetTime() + time, f));
    }

    public void OnLogicFrameUpdate()
    {
        // Removes a call from the list before running it, because the call may add others or clear the list.
        for (var i = 0; i < m_eventTable.Count; i++)
        {
            var (time, call) = m_eventTable[i];
            if (GetTime() < time)
                continue;
            m_eventTable.RemoveAt(i--);
            RunStep(call);
        }
        if (state != STATE.START)
            return;
        if (m_eventTable.Count + m_waitForFxFinishCallbackCount > 0)
        {
            // Skips the time limit during a pause, because the attack's clock is only corrected when the pause ends.
            if (m_paused || GetTime() <= m_maxLifeTime)
                return;
            GlobalManager.LogError(
                $"attack ctrl time out:skill id{SkillID} {m_eventTable.Count} {m_waitForFxFinishCallbackCount}");
        }
        AttackEnd();
    }

    internal static void ReportEnd(in AttackContext context, bool broken)
    {
        if (context.attacker.IsAlive())
            context.attacker.RaiseEvent(
                "attack_end", "skill_id", context.skillProp.GetString("id"), "broken", broken, "targets",
                context.targets);
    }

    /// <summary>
    /// Runs a step of the attack. An exception, such as from a faulty table row, is logged and doesn't stop the battle.
    /// </summary>
    private void RunStep(CsCallbackFunc step, XEvent? e = null)
    {
        try
        {
            step(e ?? XEvent.Empty);
        }
        catch (Exception exception)
        {
            CombatEx.LogFailure("skill", SkillID, exception);
        }
    }

    private void SetBrokenListener()
    {
        m_brokenEvent = "skill_broken." + SkillID;
        if (Attacker != null)
            Attacker.GetEventController().SetEventListener(m_brokenEvent, AttackMgr.instance, m_onBroken);
    }

    private void RemoveBrokenListener()
    {
        if (Attacker != null)
            Attacker.GetEventController().RemoveEventListener(m_brokenEvent, AttackMgr.instance, m_onBroken);
    }

    private void AddMyselfEffect()
    {
        foreach (var entry in Skill.GetSubJsonTreeList("self_effect"))
            DelayCall(entry.GetFloat("begin_time"), _ => AddEffect(Attacker, entry.GetString("id")));
    }

    // Only attacks by the player's own side shake the screen.
    private void CreateShakeFx()
    {
        if (!Skill.ContainsKey("shake_effect")
            || m_attackCxt.camp != SceneObjectEx.GetCamp(GlobalManager.main_combat_actor!))
            return;
        foreach (var entry in Skill.GetSubJsonTreeList("shake_effect"))
        {
            DelayCall(entry.GetFloat("delay"), _ =>
            {
                if (GlobalManager.instance.currentBattleState is { battleState: not BATTLE_STATE.END }
                    && entry.GetString("fx_id") != "")
                    ObjectBuilder.CreateFxEffect(JsonTree.Create("fx_id", entry.GetString("fx_id")));
            });
        }
    }
}
