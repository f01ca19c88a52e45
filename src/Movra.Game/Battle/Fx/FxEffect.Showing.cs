namespace Movra.Game;

public abstract partial class FxEffect
{
    private AudioClip? m_audioClip;
    private AudioSource? m_audio;

    /// <summary>What it shows; null without graphics.</summary>
    public SceneObject? fxObject { get; private set; }

    /// <summary>Lets all that moves by itself below an object go on, or holds it still.</summary>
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

    /// <summary>Gives what it shows back to the pool, as it came from there.</summary>
    public void FreeVisuals()
    {
        if (Object.ChildCount == 0)
            return;
        if (m_isHeld)
            AwakeAllParticleSystems(Object, true);
        // Its unit may have been drawn on top meanwhile, and all that hangs on it.
        if (Object.GetComponentInChildren<Renderer>() is { Material: { } material }
            && material.RenderQueue != material.Shader.RenderQueue)
            Object.SetOverlay(false);
        for (var i = Object.ChildCount - 1; i >= 0; i--)
            ResourceObjectPool.instance.Free(Object.Children[i]);
    }

    /// <summary>Takes the template "res_path" from the pool, at the holder's place.</summary>
    protected SceneObject? LoadVisual() =>
        fxObject = IsShown && res_path is { Length: > 0 } path
            ? ResourceObjectPool.instance.Allocate(Object, path)
            : null;

    /// <summary>The effects of a rage skill stand out from the dimmed field as its caster does.</summary>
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
