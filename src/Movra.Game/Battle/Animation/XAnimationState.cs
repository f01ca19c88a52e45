namespace Movra.Game;

/// <summary>
/// Plays one animation clip of a unit. Battle rules depend on its frame count, which follows the battle clock and not
/// the animator.
/// </summary>
public sealed class XAnimationState(Animator animator, string name, AudioSource? audio, Clip? clip, bool isRewind)
    : IState(name), IDisposable
{
    private static readonly SimplePool<FrameEvent> s_fePool = new();

    private readonly List<FrameEvent> m_eventTable = [];
    private float m_curFrameTotalTime;
    private int m_curFrameCount;
    private AudioClip? m_audioClip;
    private AudioSource? m_audio = audio;

    public Clip? clip { get; } = clip;

    public bool isRewind { get; } = isRewind;

    public int animationFrameLength { get; } = clip is null ? 1 : (int)MathF.Round(clip.FrameRate * clip.Length);

    public float animationClipLength { get; } = clip?.Length ?? 1;

    private static bool HasGraphics => !BattleMgr.instance.isNoGraphics;

    public bool IsLoop() => clip?.IsLoop ?? true;

    public bool IsEnable() => true;

    public bool IsPlayOver() => m_curFrameCount >= animationFrameLength;

    /// <summary>
    /// Schedules a callback some seconds after the clip's start, or at the clip's end for a negative time.
    /// </summary>
    public bool AddAnimationEvent(float time, CsCallbackFunc handler)
    {
        m_eventTable.Add(s_fePool.Allocate().Init(time < 0 ? animationFrameLength : GetFrame(time), handler));
        return true;
    }

    public void ClearAnimationEvent() => m_eventTable.Clear();

    public string GetDebugInfo() => $"animation name:{name} curFrame:{m_curFrameCount}";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        (m_curFrameTotalTime, m_curFrameCount) = (0, 0);
        // Stops the model's animation in battles without graphics, where nobody sees it.
        animator.IsManual = !HasGraphics;
        if (!HasGraphics)
            return;
        if (cfg.GetString("sound") is { Length: > 0 } sound)
            m_audioClip = GlobalManager.LoadAudioClip(sound);
        BattleSound.Play(m_audio, m_audioClip, IsLoop(), Time.Scale);
        SetAnimatorFlag(true);
    }

    public override void End()
    {
        base.End();
        if (IsLoop())
            StopSound();
        m_eventTable.Clear();
        if (HasGraphics)
            SetAnimatorFlag(false);
    }

    public override void Pause()
    {
        base.Pause();
        if (m_audioClip != null && m_audio != null)
            m_audio.Pause();
        animator.Speed = 0;
    }

    public override void Resume()
    {
        base.Resume();
        if (HasGraphics && m_audio != null)
            m_audio.Resume();
        animator.Speed = 1;
    }

    public override void OnRenderFrameUpdate()
    {
        if (state != STATE.START)
            return;
        m_curFrameTotalTime += BattleTimeMgr.instance.deltaTime;
        m_curFrameCount = GetFrame(m_curFrameTotalTime);
    }

    public override void OnLogicFrameUpdate()
    {
        var fired = false;
        // Loops by index, because a handler may add events or clear the list.
        for (var i = 0; i < m_eventTable.Count; i++)
        {
            var frameEvent = m_eventTable[i];
            if (!frameEvent.IsInRange(m_curFrameCount))
                continue;
            frameEvent.OnCall(XEvent.Empty);
            frameEvent.triggered = fired = true;
        }

        for (var i = m_eventTable.Count - 1; fired && i >= 0; i--)
        {
            if (!m_eventTable[i].triggered)
                continue;
            s_fePool.Free(m_eventTable[i]);
            m_eventTable.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        StopSound();
        m_audio = null;
    }

    private static int GetFrame(float seconds) => (int)MathF.Round(seconds / BattleTimeMgr.perFrameTime);

    // Switches the clip on or off in the animator. "Idle" is left out: the animator plays it when no clip is on, and
    // switching it on could interrupt an attack clip.
    private void SetAnimatorFlag(bool on)
    {
        if (name != AnimationController.IdleClip)
            animator.SetBool(name, on);
    }

    // Stops only this clip's sound, because the unit's other clip player uses the same audio source.
    private void StopSound()
    {
        if (m_audioClip != null && m_audio != null && m_audio.Clip == m_audioClip)
            m_audio.Clip = null;
        m_audioClip = null;
    }
}
