namespace Movra.Game;

public abstract partial class FxEffect
{
    private AudioClip? m_audioClip;
    private AudioSource? m_audio;

    /// <summary>The visible object of the effect; null in battles without graphics.</summary>
    public SceneObject? fxObject { get; private set; }

    /// <summary>Resumes or pauses all particles and animations below an object.</summary>
    public static void AwakeAllParticleSystems(SceneObject go, bool play)
    {
        if (!IsShown)
            return;
        go.SetActive(true);
        foreach (var part in go.GetComponentsInChildren<Component>())
        {
            if (part is Animator or FxMotion)
                part.Enabled = play;
            else if (part is ParticleSystem particles && !play)
                particles.Pause();
            else if (part is ParticleSystem { IsPaused: true } paused)
                paused.Play();
        }
    }

    public void PlaySound() => BattleSound.Play(m_audio, m_audioClip);

    public void PauseSound() => m_audio?.Pause();

    public void StopSound()
    {
        if (m_audio != null)
            m_audio.Clip = null;
        (m_audio, m_audioClip) = (null, null);
    }

    /// <summary>Returns the effect's visible objects to the pool, in the state in which they came from there.</summary>
    public void FreeVisuals()
    {
        if (Object.ChildCount == 0)
            return;
        if (m_isPaused)
            AwakeAllParticleSystems(Object, true);
        // The unit may have been drawn on top meanwhile, which also puts its attached effects on top.
        if (Object.GetComponentInChildren<Renderer>() is { Material: { } material }
            && material.RenderQueue != material.Shader.RenderQueue)
            Object.SetOverlay(false);
        for (var i = Object.ChildCount - 1; i >= 0; i--)
            ResourceObjectPool.instance.Free(Object.Children[i]);
    }

    /// <summary>
    /// Takes an instance of the template "res_path" from the pool and places it at the effect's object.
    /// </summary>
    protected SceneObject? LoadVisual() =>
        fxObject = IsShown && res_path is { Length: > 0 } path
            ? ResourceObjectPool.instance.Allocate(Object, path)
            : null;

    /// <summary>
    /// Draws the effect on top of the dimmed field, like its sender, while the sender uses a rage skill.
    /// </summary>
    private void LaterInit()
    {
        if (IsShown && m_sender != null && m_sender.FindActiveSkillController() is { } skills && !m_sender.IsDead()
            && skills.IsActiveSkillState() && CombatFreezeManager.instance.IsCombatFreezeState())
            Object.SetOverlay(true);
    }

    private void LoadSound()
    {
        if (!IsShown || m_prop.GetString("sound") is not { Length: > 0 } sound)
            return;
        m_audioClip = GlobalManager.LoadAudioClip(sound.Contains('/') ? sound : "sound/" + sound);
        m_audio = Object.CheckAddComponent<AudioSource>();
        PlaySound();
    }
}
