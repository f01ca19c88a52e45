using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Plays clips that animate the parts of a model. Start a clip with <see cref="Play"/>, or switch on the parameter with
/// the clip's name. If several parameters are on, the one switched on last wins. If none is on, the <see cref="Idle"/>
/// clip plays. Works without a window.
/// </summary>
[TemplateKind("animator")]
public sealed partial class Animator : Component
{
    /// <summary>Seconds of the cross-fade from one clip to the next.</summary>
    private const float FadeTime = 0.12f;

    private readonly List<(string Name, bool On)> _parameters = [];
    private float _fade = 1;
    private bool _isReversed;
    private bool _isLoop;
    private bool _isNextClipDue;

    /// <summary>The model's clips. If several have the same name, the first one is used.</summary>
    public IReadOnlyList<Clip> Clips { get; set; } = [];

    /// <summary>Name of the clip that plays at the start and when all parameters are off.</summary>
    public string Idle { get; set; } = "Idle";

    /// <summary>Names for clips played backwards: "Reborn Death" makes Reborn play the clip Death backwards.</summary>
    public string[] ReversedClips { get; set; } = ["Reborn Death"];

    public float Speed { get; set; } = 1;

    /// <summary>If true, the animation advances only when <see cref="Step"/> is called, not with every frame.</summary>
    public bool IsManual { get; set; }

    /// <summary>
    /// The clip that is playing or was played last; null before the first clip and after <see cref="Stop"/>.
    /// </summary>
    public Clip? CurrentClip { get; private set; }

    /// <summary>
    /// The name with which <see cref="CurrentClip"/> was started: its own or one from <see cref="ReversedClips"/>.
    /// </summary>
    public string CurrentClipName { get; private set; } = "";

    /// <summary>Playback position in seconds. Starts again at 0 with each loop.</summary>
    [NotInTemplate]
    public float Time { get; set; }

    /// <summary>Whether a clip is playing. A clip that doesn't loop stops at its end.</summary>
    public bool IsPlaying => CurrentClip is { } clip && (_isLoop || Time < clip.Length);

    public Clip? FindClip(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name)
                return clip;
        return null;
    }

    /// <summary>Returns the length of a clip in seconds, or 0 if there is no such clip.</summary>
    public float LengthOf(string name) => FindClipOrReversed(name, out _)?.Length ?? 0;

    /// <summary>Starts a clip from its beginning. Returns false and changes nothing if there is no such clip.</summary>
    /// <param name="loop">Whether the clip repeats; by default as set in the clip.</param>
    public bool Play(string name, bool? loop = null)
    {
        if (FindClipOrReversed(name, out var isReversed) is not { } clip)
            return false;
        StorePose();
        CurrentClip = clip;
        CurrentClipName = name;
        _isReversed = isReversed;
        _isLoop = loop ?? clip.IsLoop;
        Time = 0;
        _fade = 0;
        return true;
    }

    /// <summary>Stops the clip. The model keeps its current pose.</summary>
    public void Stop() => (CurrentClip, CurrentClipName) = (null, "");

    /// <summary>
    /// Sets a parameter. If a clip has the parameter's name, the clip plays while the parameter is on.
    /// </summary>
    public void SetBool(string name, bool on)
    {
        var index = _parameters.FindIndex(p => p.Name == name);
        if (index >= 0)
            _parameters.RemoveAt(index);
        _parameters.Add((name, on));
        if (on)
            Play(name);
        else if (name == CurrentClipName)
            _isNextClipDue = true;
    }

    public bool GetBool(string name)
    {
        foreach (var (parameterName, on) in _parameters)
            if (parameterName == name)
                return on;
        return false;
    }

    /// <summary>Advances the animation by a number of seconds, multiplied by <see cref="Speed"/>.</summary>
    public void Step(float seconds)
    {
        if (_isNextClipDue)
            PlayNext();
        if (CurrentClip is not { } clip)
            return;
        var previousTime = Time;
        Time += seconds * Speed;
        _fade = Math.Min(1, _fade + seconds / FadeTime);
        var isOver = Time >= clip.Length;
        if (isOver)
            Time = _isLoop && clip.Length > 0 ? Time % clip.Length : clip.Length;
        Pose(clip, _isReversed ? clip.Length - Time : Time);
        if (clip.Events.Count > 0)
            CallEvents(clip, previousTime, isOver && _isLoop);
    }

    protected internal override void OnStarted()
    {
        if (CurrentClip is null)
            Play(Idle);
    }

    protected internal override void OnFrame()
    {
        if (!IsManual)
            Step(Engine.Time.Delta);
    }

    /// <summary>
    /// Plays the clip of the parameter that was switched on last and is still on. If there is none, plays the idle
    /// clip.
    /// </summary>
    private void PlayNext()
    {
        _isNextClipDue = false;
        for (var i = _parameters.Count - 1; i >= 0; i--)
            if (_parameters[i].On && Play(_parameters[i].Name))
                return;
        Play(Idle);
    }

    private Clip? FindClipOrReversed(string name, out bool isReversed)
    {
        isReversed = false;
        if (FindClip(name) is { } clip)
            return clip;
        foreach (var pair in ReversedClips)
        {
            var space = pair.IndexOf(' ');
            if (space != name.Length || !pair.StartsWith(name, StringComparison.Ordinal))
                continue;
            isReversed = true;
            return FindClip(pair[(space + 1)..]);
        }
        return null;
    }

    private void CallEvents(Clip clip, float previousTime, bool hasLooped)
    {
        for (var i = 0; i < clip.Events.Count; i++)
        {
            var eventTime = clip.Events[i].Time;
            // When this step reaches the end of the clip, events at the very end are called too.
            var end = Time >= clip.Length && previousTime < clip.Length ? float.PositiveInfinity : Time;
            if (hasLooped
                ? eventTime >= previousTime || eventTime < Time
                : eventTime >= previousTime && eventTime < end)
                Object.SendMessage(clip.Events[i].Method);
        }
    }
}
