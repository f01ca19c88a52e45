namespace Movra.Game;

public abstract partial class FxEffect
{
    private AudioClip? m_audioClip;
    private AudioSource? m_audio;

    /// <summary>The visible object of the effect; null in battles without graphics.</summary>
    public SceneObject? fxObject { get; private set; }

    /// <summary>Resumes or pauses all particles and animations of an object and its children.</summary>
    public static void AwakeAllParticleSystems(SceneObject root, bool play)
    {
        if (!HasGraphics)
            return;
        root.SetActive(true);
        foreach (var component in root.GetComponentsInChildren<Component>())
        {
            if (component is Animator or FxMotion)
                component.Enabled = play;
            else if (component is ParticleSystem particles && !play)
                particles.Pause();
            else if (component is ParticleSystem { IsPaused: true } paused)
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

    /// <summary>Returns the effect's visible objects to the pool in their original state.</summary>
    public void FreeVisuals()
    {
        if (Object.ChildCount == 0)
            return;
        if (m_isPaused)
            AwakeAllParticleSystems(Object, true);
        // Stops drawing the effect on top of the dimmed battlefield. An attached effect is drawn there while its
        // unit is.
        if (Object.GetComponentInChildren<Renderer>() is { Material: { } material }
            && material.RenderQueue != material.Shader.RenderQueue)
            Object.SetOverlay(false);
        for (var i = Object.ChildCount - 1; i >= 0; i--)
            ResourceObjectPool.instance.Free(Object.Children[i]);
    }

    /// <summary>
    /// Takes an instance of the template "res_path" from the pool and attaches it to the effect's object.
    /// </summary>
    protected SceneObject? LoadVisual() =>
        fxObject = HasGraphics && res_path is { Length: > 0 } path
            ? ResourceObjectPool.instance.Allocate(Object, path)
            : null;

    /// <summary>
    /// Draws the effect on top of the dimmed battlefield if its sender is drawn there because of a rage skill.
    /// </summary>
    private void MatchSenderOverlay()
    {
        if (HasGraphics && m_sender != null && m_sender.FindActiveSkillController() is { } skills && !m_sender.IsDead()
            && skills.IsActiveSkillState() && CombatFreezeManager.instance.IsCombatFreezeState())
            Object.SetOverlay(true);
    }

    private void LoadSound()
    {
        if (!HasGraphics || m_prop.GetString("sound") is not { Length: > 0 } sound)
            return;
        m_audioClip = GlobalManager.LoadAudioClip(sound.Contains('/') ? sound : "sound/" + sound);
        m_audio = Object.CheckAddComponent<AudioSource>();
        PlaySound();
    }
}
