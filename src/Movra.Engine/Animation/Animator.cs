using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Moves the parts of a model by clips. Play a clip by name, or switch one on by the parameter of its name: the last
/// one that is on plays, and none means the resting clip. It steps with the frames, or by hand, and works without a
/// window.
/// </summary>
[TemplateKind("animator")]
public sealed partial class Animator : Component
{
    /// <summary>Seconds in which one clip passes over into the next.</summary>
    private const float FadeTime = 0.12f;

    private readonly List<(string Name, bool On)> _parameters = [];
    private float _fade = 1;
    private bool _isReversed;
    private bool _isLoop;
    private bool _wantsNext;

    /// <summary>The model's clips; the first one of a name counts.</summary>
    public IReadOnlyList<Clip> Clips { get; set; } = [];

    /// <summary>The clip that plays when no other does. Without such a clip the model stands as it was made.</summary>
    public string Idle { get; set; } = "Idle";

    /// <summary>Names that play another clip backwards: "Reborn Death".</summary>
    public string[] Reversed { get; set; } = ["Reborn Death"];

    public float Speed { get; set; } = 1;

    /// <summary>Only <see cref="Step"/> moves it on.</summary>
    public bool IsManual { get; set; }

    /// <summary>The clip that plays, or played last; null at rest.</summary>
    public Clip? Current { get; private set; }

    /// <summary>The name by which it was started.</summary>
    public string CurrentName { get; private set; } = "";

    /// <summary>Seconds into the clip; a looping one begins anew at its end.</summary>
    [NotInTemplate]
    public float Time { get; set; }

    /// <summary>True while a clip runs; a clip that doesn't loop ends.</summary>
    public bool IsPlaying => Current is { } clip && (_isLoop || Time < clip.Length);

    public Clip? FindClip(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name)
                return clip;
        return null;
    }

    /// <summary>The clip's length in seconds; 0 when there is none of that name.</summary>
    public float LengthOf(string name) => Find(name, out _)?.Length ?? 0;

    /// <summary>Starts a clip from its beginning. False, and no change, when there is none of that name.</summary>
    /// <param name="loop">Whether it begins anew at its end; by default as the clip says.</param>
    public bool Play(string name, bool? loop = null)
    {
        if (Find(name, out var isReversed) is not { } clip)
            return false;
        KeepPose();
        Current = clip;
        CurrentName = name;
        _isReversed = isReversed;
        _isLoop = loop ?? clip.IsLoop;
        Time = 0;
        _fade = 0;
        return true;
    }

    /// <summary>Ends the clip and leaves the model as it stands.</summary>
    public void Stop() => (Current, CurrentName) = (null, "");

    /// <summary>Switches a parameter. One that has the name of a clip plays that clip while it is on.</summary>
    public void SetBool(string name, bool on)
    {
        var at = _parameters.FindIndex(p => p.Name == name);
        if (at >= 0)
            _parameters.RemoveAt(at);
        _parameters.Add((name, on));
        if (on)
            Play(name);
        else if (name == CurrentName)
            _wantsNext = true;
    }

    public bool GetBool(string name)
    {
        foreach (var (known, on) in _parameters)
            if (known == name)
                return on;
        return false;
    }

    /// <summary>Moves the model on by some seconds of game time.</summary>
    public void Step(float seconds)
    {
        if (_wantsNext)
            PlayNext();
        if (Current is not { } clip)
            return;
        var before = Time;
        Time += seconds * Speed;
        _fade = Math.Min(1, _fade + seconds / FadeTime);
        var isOver = Time >= clip.Length;
        if (isOver)
            Time = _isLoop && clip.Length > 0 ? Time % clip.Length : clip.Length;
        Pose(clip, _isReversed ? clip.Length - Time : Time);
        if (clip.Events.Count > 0)
            CallEvents(clip, before, isOver && _isLoop);
    }

    protected internal override void OnStarted()
    {
        if (Current is null)
            Play(Idle);
    }

    protected internal override void OnFrame()
    {
        if (!IsManual)
            Step(Engine.Time.Delta);
    }

    /// <summary>The switched-off clip gives way to the last one that is still on.</summary>
    private void PlayNext()
    {
        _wantsNext = false;
        for (var i = _parameters.Count - 1; i >= 0; i--)
            if (_parameters[i].On && Play(_parameters[i].Name))
                return;
        Play(Idle);
    }

    private Clip? Find(string name, out bool isReversed)
    {
        isReversed = false;
        if (FindClip(name) is { } clip)
            return clip;
        foreach (var pair in Reversed)
        {
            var blank = pair.IndexOf(' ');
            if (blank != name.Length || !pair.StartsWith(name, StringComparison.Ordinal))
                continue;
            isReversed = true;
            return FindClip(pair[(blank + 1)..]);
        }
        return null;
    }

    private void CallEvents(Clip clip, float before, bool wrapped)
    {
        for (var i = 0; i < clip.Events.Count; i++)
        {
            var at = clip.Events[i].Time;
            // The last step takes the event at the very end with it.
            var end = Time >= clip.Length && before < clip.Length ? float.PositiveInfinity : Time;
            if (wrapped ? at >= before || at < Time : at >= before && at < end)
                Object.SendMessage(clip.Events[i].Method);
        }
    }
}
