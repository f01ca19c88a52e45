namespace Movra.Game;

/// <summary>
/// Freezes the battle while units use rage skills. The freeze lasts until the last of them has finished.
/// </summary>
public class CombatFreezeManager : XBattleSmartBehaviour
{
    private const string FreezeChangedEvent = "combat_freeze_state_change";

    private readonly List<string> m_freezeCasterUIDs = [];

    public static CombatFreezeManager instance { get; private set; } = null!;

    private static EventController Events => GlobalManager.instance.battleEventService;

    /// <summary>
    /// Whether a unit, or the attacks and effects of one of its skills, must stand still at the moment.
    /// </summary>
    public static bool IsShouldBeFreeze(SceneObject? unit, string? skillID = "")
    {
        if (GlobalManager.instance.isBattleEnd)
            return false;
        if (GlobalManager.instance.currentBattleState?.IsPause() == true)
            return true;
        return instance.IsCombatFreezeState()
            && (unit.IsNullOrDead() || unit!.GetActiveSkillController().IsShouldBeFreeze(skillID ?? ""));
    }

    public void Init()
    {
        Events.SetEventListener("battle_pause", this, OnBattlePause);
        Events.SetEventListener("battle_resume", this, OnBattleResume);
        Events.SetEventListener("battle_over", this, NotifyChange);
        m_freezeCasterUIDs.Clear();
    }

    public bool IsCombatFreezeState() => m_freezeCasterUIDs.Count > 0;

    public void NotifyEnterCombatFreezeState(string uid)
    {
        if (m_freezeCasterUIDs.Contains(uid))
        {
            LogMismatch(uid);
            return;
        }
        m_freezeCasterUIDs.Add(uid);
        if (m_freezeCasterUIDs.Count == 1)
            Events.FireEvent("freeze_combat_state_start", JsonTree.Empty);
        NotifyChange(XEvent.Empty);
    }

    public void NotifyLeaveCombatFreezeState(string uid)
    {
        if (!m_freezeCasterUIDs.Remove(uid))
        {
            LogMismatch(uid);
            return;
        }
        if (m_freezeCasterUIDs.Count == 0)
            Events.FireEvent("freeze_combat_state_end", JsonTree.Empty);
        NotifyChange(XEvent.Empty);
    }

    /// <summary>
    /// Registers a callback that is called whenever the result of <see cref="IsShouldBeFreeze"/> may have changed.
    /// </summary>
    public void SetListener(Component? owner, CsCallbackFunc callback) =>
        Events.SetEventListener(FreezeChangedEvent, owner, callback);

    public void RemoveListener(Component? owner, CsCallbackFunc callback) =>
        Events.RemoveEventListener(FreezeChangedEvent, owner, callback);

    [Callable]
    public void ShowDebugInfo()
    {
        foreach (var uid in m_freezeCasterUIDs)
            Log.Info("uid:" + uid);
        Log.Info(IsCombatFreezeState().ToString());
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStart() => Init();

    private static void LogMismatch(string uid) =>
        GlobalManager.LogException(new InvalidOperationException("use active skill multi times uid:" + uid));

    private static void NotifyChange(XEvent e)
    {
        Events.FireEvent(FreezeChangedEvent, JsonTree.Empty);
        // Notifies attacks and visual effects directly. There are so many of them, and they exist so briefly, that
        // listeners would be too costly.
        AttackMgr.instance.CheckFreeze(e);
        FxBuilder.instance.CheckFreeze(e);
    }

    private void OnBattlePause(XEvent e)
    {
        Pause();
        NotifyChange(e);
    }

    private void OnBattleResume(XEvent e)
    {
        Resume();
        NotifyChange(e);
    }
}
