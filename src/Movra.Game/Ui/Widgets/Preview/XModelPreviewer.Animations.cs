namespace Movra.Game;

// What the model does, by itself and when it is touched.
public partial class XModelPreviewer : IClickReceiver, IDragReceiver
{
    private const string Idle = "Idle";

    /// <summary>What is worth showing, where a model has it.</summary>
    public static readonly IReadOnlyList<string> charBeautifulAnimationNames = ["Attack1", "Attack2", "Attack3",
        "Attack4", "Win"];

    private Animator? m_animator;
    private double m_idlePlayOverTime;
    private int m_curDemoAnimIndex;
    private string _lastRandomPlayName = "";

    /// <summary>What the model does first; "Idle" when empty.</summary>
    public string prefixAnimName { get; set; } = "";

    /// <summary>The model begins with one of <see cref="demoAnimList"/>, never the same twice in a row.</summary>
    public bool randomPreAnim { get; set; }

    /// <summary>
    /// What clicks show one after another. Each new model brings its own list, unless one is set while it is loaded.
    /// </summary>
    [NotInTemplate]
    public List<string> demoAnimList { get; set; } = [];

    /// <summary>Clicks show nothing.</summary>
    public bool shield_click { get; set; }

    public bool isCanRotate { get; set; } = true;

    /// <summary>Degrees for each unit that it is dragged.</summary>
    public float rotateFactor { get; set; } = 1;

    /// <summary>The model comes to rest after whatever it did.</summary>
    public bool NeedIdle { get; set; } = true;

    public bool needAudio { get; set; } = true;

    [NotInTemplate]
    public string curAnimName { get; private set; } = "";

    /// <summary>Called each time that the model comes to rest.</summary>
    [NotInTemplate]
    public StdCallbackFunc? animFinishCb { get; set; }

    /// <summary>Starts an animation with its sound; one that the model lacks changes nothing.</summary>
    public void PlayAnimation(string name)
    {
        if (GetAnimationLength(name) is not (> 0 and var length))
            return;
        curAnimName = name;
        m_idlePlayOverTime = Time.Now + length;
        if (name != Idle || m_loadModel.ride == null || !m_animator!.Play("Ride"))
            m_animator!.Play(name);
        PlaySound(name);
    }

    /// <summary>In seconds; 0 when the model has no such animation.</summary>
    public float GetAnimationLength(string name) =>
        m_animator != null && !string.IsNullOrEmpty(name) ? m_animator.LengthOf(name) : 0;

    public Clip? GetClip(string name) => m_animator != null ? m_animator.FindClip(name) : null;

    /// <summary>
    /// Plays the sound that belongs to an animation of the model: its path with "_s_" and the animation's name.
    /// </summary>
    public void PlaySound(string name)
    {
        if (!needAudio || m_loadModel.value is not { } shown
            || OtherManager.getInstance().GetVoiceOnOff("Voice_Sound2") == "OFF")
            return;
        // Most animations are silent.
        var path = $"{m_res_path}_s_{name.ToLowerInvariant()}";
        if (ResourceManager.GetBundleNameByResPath(path).Length == 0 && !AssetStore.Current.Has<AudioClip>(path))
            return;
        if (GlobalManager.LoadAudioClip(path) is not { } clip)
            return;
        var source = shown.CheckAddComponent<AudioSource>();
        source.Clip = clip;
        source.Loop = GetClip(name)?.IsLoop ?? false;
        source.Play();
    }

    void IClickReceiver.OnClick()
    {
        if (shield_click || demoAnimList.Count == 0)
            return;
        m_curDemoAnimIndex %= demoAnimList.Count;
        PlayAnimation(demoAnimList[m_curDemoAnimIndex++]);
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
            ? DrawDemo()
            : GetAnimationLength(prefixAnimName) > 0 ? prefixAnimName : Idle);
        if (m_loadModel.ride?.GetComponentInChildren<Animator>() is { } mount)
            mount.Play(Idle);
    }

    private string DrawDemo()
    {
        var others = demoAnimList.FindAll(name => name != _lastRandomPlayName) is { Count: > 0 } unseen
            ? unseen
            : demoAnimList;
        return _lastRandomPlayName = others[GlobalManager.random.Next(others.Count)];
    }

    private void ReturnToIdle()
    {
        if (!NeedIdle || m_animator == null || curAnimName is "" or Idle || Time.Now <= m_idlePlayOverTime)
            return;
        PlayAnimation(Idle);
        // A model without that animation rests too, and says so once.
        curAnimName = Idle;
        animFinishCb?.Invoke();
    }

    private void ForgetAnimations()
    {
        m_animator = null;
        curAnimName = "";
        demoAnimList = [];
        m_curDemoAnimIndex = 0;
    }
}
