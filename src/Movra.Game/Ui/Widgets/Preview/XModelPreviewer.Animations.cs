namespace Movra.Game;

// The animations that the model plays by itself or on a click, and its rotation by dragging.
public partial class XModelPreviewer : IClickReceiver, IDragReceiver
{
    private const string Idle = "Idle";

    /// <summary>The animations that are worth showing. Not every model has all of them.</summary>
    public static readonly IReadOnlyList<string> charBeautifulAnimationNames = ["Attack1", "Attack2", "Attack3",
        "Attack4", "Win"];

    private Animator? m_animator;
    private double m_animationEndTime;
    private int m_nextDemoIndex;
    private string _lastRandomPlayName = "";

    /// <summary>The animation that a new model plays first; empty for "Idle".</summary>
    public string prefixAnimName { get; set; } = "";

    /// <summary>
    /// Whether a new model starts with a random animation from <see cref="demoAnimList"/>, different from the last one.
    /// </summary>
    public bool randomPreAnim { get; set; }

    /// <summary>
    /// The animations that clicks play one after another. Each new model fills the list with its own animations, unless
    /// the list has been set while the model was loading.
    /// </summary>
    [NotInTemplate]
    public List<string> demoAnimList { get; set; } = [];

    /// <summary>Whether clicks are ignored.</summary>
    public bool shield_click { get; set; }

    public bool isCanRotate { get; set; } = true;

    /// <summary>The rotation in degrees for each unit that the pointer is dragged.</summary>
    public float rotateFactor { get; set; } = 1;

    /// <summary>Whether the model returns to "Idle" after each animation.</summary>
    public bool NeedIdle { get; set; } = true;

    public bool needAudio { get; set; } = true;

    [NotInTemplate]
    public string curAnimName { get; private set; } = "";

    /// <summary>Called each time the model returns to "Idle".</summary>
    [NotInTemplate]
    public StdCallbackFunc? animFinishCb { get; set; }

    /// <summary>Plays an animation with its sound. Does nothing if the model lacks the animation.</summary>
    public void PlayAnimation(string name)
    {
        if (GetAnimationLength(name) is not (> 0 and var length))
            return;
        curAnimName = name;
        m_animationEndTime = Time.Now + length;
        if (name != Idle || m_loadModel.ride == null || !m_animator!.Play("Ride"))
            m_animator!.Play(name);
        PlaySound(name);
    }

    /// <summary>Returns the length of an animation in seconds, or 0 if the model lacks it.</summary>
    public float GetAnimationLength(string name) =>
        m_animator != null && !string.IsNullOrEmpty(name) ? m_animator.LengthOf(name) : 0;

    public Clip? GetClip(string name) => m_animator != null ? m_animator.FindClip(name) : null;

    /// <summary>
    /// Plays the sound of an animation. Its path consists of the model's path, "_s_" and the animation's name.
    /// </summary>
    public void PlaySound(string name)
    {
        if (!needAudio || m_loadModel.value is not { } modelRoot
            || OtherManager.getInstance().GetVoiceOnOff("Voice_Sound2") == "OFF")
            return;
        // Checks that the sound exists, because most animations have none.
        var path = $"{m_res_path}_s_{name.ToLowerInvariant()}";
        if (ResourceManager.GetBundleNameByResPath(path).Length == 0 && !AssetStore.Current.Has<AudioClip>(path))
            return;
        if (GlobalManager.LoadAudioClip(path) is not { } clip)
            return;
        var source = modelRoot.CheckAddComponent<AudioSource>();
        source.Clip = clip;
        source.Loop = GetClip(name)?.IsLoop ?? false;
        source.Play();
    }

    void IClickReceiver.OnClick()
    {
        if (shield_click || demoAnimList.Count == 0)
            return;
        m_nextDemoIndex %= demoAnimList.Count;
        PlayAnimation(demoAnimList[m_nextDemoIndex++]);
    }

    bool IDragReceiver.OnDragStarted() => isCanRotate && m_loadModel.value != null;

    void IDragReceiver.OnDragged(Vector2 pixels)
    {
        if (isCanRotate && m_loadModel.value is { } shown)
        {
            shown.Transform.LocalRotation *=
                Quaternion.CreateFromAxisAngle(Vector3.UnitY,
                    float.DegreesToRadians(-pixels.X / PixelsPerUnit * rotateFactor));
        }
    }

    void IDragReceiver.OnDragEnded()
    {
    }

    private void StartAnimations()
    {
        m_animator = m_loadModel.model?.GetComponentInChildren<Animator>();
        if (m_animator == null)
            return;
        if (demoAnimList.Count == 0)
            demoAnimList =
                [.. m_animator.Clips.Select(static clip => clip.Name).Where(charBeautifulAnimationNames.Contains)];
        PlayAnimation(randomPreAnim && demoAnimList.Count > 0
            ? PickRandomDemo()
            : GetAnimationLength(prefixAnimName) > 0 ? prefixAnimName : Idle);
        if (m_loadModel.ride?.GetComponentInChildren<Animator>() is { } mount)
            mount.Play(Idle);
    }

    private string PickRandomDemo()
    {
        var others = demoAnimList.FindAll(name => name != _lastRandomPlayName) is { Count: > 0 } remaining
            ? remaining
            : demoAnimList;
        return _lastRandomPlayName = others[GlobalManager.random.Next(others.Count)];
    }

    private void ReturnToIdle()
    {
        if (!NeedIdle || m_animator == null || curAnimName is "" or Idle || Time.Now <= m_animationEndTime)
            return;
        PlayAnimation(Idle);
        // PlayAnimation doesn't set this if the model lacks "Idle". The callback would then be called in every frame.
        curAnimName = Idle;
        animFinishCb?.Invoke();
    }

    private void ResetAnimations()
    {
        m_animator = null;
        curAnimName = "";
        demoAnimList = [];
        m_nextDemoIndex = 0;
    }
}
