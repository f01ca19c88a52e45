namespace Movra.Game;

/// <summary>
/// Plays a unit's animation clips on the battle clock. Each unit has one component for its attack clips and one for all
/// other clips.
/// </summary>
public abstract partial class ClipPlayer : XBattleSmartBehaviour
{
    protected readonly FSM<XAnimationState> m_fsm = new();

    private readonly Queue<string> playQueueAnimationNames = new();
    private PropController m_propCtrl = null!;
    private BehaviorController m_behaviorCtrl = null!;
    private bool m_isPaused;

    /// <summary>Null if the unit has the property "no_animation".</summary>
    public Animator? animator { get; private set; }

    public XAnimationState? currentAnimationState => m_fsm.current;

    /// <summary>Adds nothing, because clips are loaded with their models.</summary>
    public static void GetPreLoadResources(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
    }

    public void Play(string name, JsonTree? cfg = null) => Play(name, false, cfg);

    /// <summary>Switches to a clip. Does nothing if this component doesn't have the clip.</summary>
    /// <param name="cfg">May contain a "sound" to play with the clip.</param>
    public void Play(string name, bool restart, JsonTree? cfg)
    {
        if (m_fsm.HaveState(name) && m_fsm.GotoState(name, restart, false, cfg) && m_isPaused)
            m_fsm.PauseCurrentState();
    }

    /// <summary>Plays a clip as soon as the current one has ended.</summary>
    public void PlayQueue(string animationName) => playQueueAnimationNames.Enqueue(animationName);

    public bool IsPlaying(string name) => m_fsm.IsCurrentState(name);

    public bool IsCurrentStateEnable() => m_fsm.current?.IsEnable() ?? false;

    public bool HaveState(string name) => m_fsm.HaveState(name);

    public float GetAnimationLength(string name) => m_fsm.GetState(name)?.animationClipLength ?? 0;

    public bool IsLoopAnimation(string name) => m_fsm.GetState(name)?.IsLoop() ?? false;

    /// <inheritdoc cref="XAnimationState.AddAnimationEvent"/>
    public bool AddAnimationEvent(float time, CsCallbackFunc csfunc) =>
        m_fsm.current?.AddAnimationEvent(time, csfunc) ?? true;

    public void ClearAnimationEvent() => m_fsm.current?.ClearAnimationEvent();

    public string GetDebugInfo() => m_fsm.current?.GetDebugInfo() ?? "";

    public void PauseCurrentAnimation()
    {
        Pause();
        m_fsm.PauseCurrentState();
    }

    public void ResumeCurrentAnimation()
    {
        Resume();
        m_fsm.ResumeCurrentState();
    }

    public override void Pause()
    {
        base.Pause();
        m_isPaused = true;
    }

    public override void Resume()
    {
        base.Resume();
        m_isPaused = false;
    }

    /// <summary>Pauses or resumes the animation when a freeze of the battle begins or ends.</summary>
    public void CheckFreeze(XEvent e)
    {
        if (!m_behaviorCtrl.IsCanPauseAnimation())
            return;
        if (CombatFreezeManager.IsShouldBeFreeze(Object, null))
            PauseCurrentAnimation();
        else
            ResumeCurrentAnimation();
    }

    protected static bool IsAttack(Clip clip) => clip.Name.StartsWith("Attack", StringComparison.Ordinal);

    /// <summary>Adds states for the clips that this component handles.</summary>
    protected abstract void AddStates(IReadOnlyList<Clip> clips);

    /// <summary>
    /// Adds a state for a clip. Does nothing if the name is taken: a model's own clips are added first and replace
    /// those of its rig.
    /// </summary>
    protected void AddState(string name, Clip? clip, bool isRewind = false)
    {
        if (!m_fsm.HaveState(name))
            m_fsm.AddState(new XAnimationState(animator!, name, Object.GetComponent<AudioSource>(), clip, isRewind));
    }

    protected override void OnStart()
    {
        m_propCtrl = Object.CheckAddComponent<PropController>();
        m_behaviorCtrl = Object.CheckAddComponent<BehaviorController>();
        Object.CheckAddComponent<EventController>();
        if (!m_propCtrl.GetBool("no_animation"))
        {
            animator = Object.GetComponentInChildren<Animator>() ?? Object.AddComponent<Animator>();
            AddStates(Object.GetComponentInChildren<AnimationClips>()?.animationClips ?? animator.Clips);
        }

        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
        InitAttachPoints();
    }

    protected override void OnRenderFrameUpdate() => m_fsm.OnRenderFrameUpdate();

    protected override void OnLogicFrameUpdate() => m_fsm.OnLogicFrameUpdate();

    protected override void OnLateLogicFrameUpdate()
    {
        if (playQueueAnimationNames.Count > 0 && m_fsm.current?.IsPlayOver() == true)
            Play(playQueueAnimationNames.Dequeue());
    }

    protected override void OnDestroyed()
    {
        if (GlobalManager.isQuitting)
            return;
        CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
        foreach (var (_, state) in m_fsm)
            state.Dispose();
    }
}
