using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// Shows an animated figure in the user interface. The figure is a template that contains images and clips.
/// </summary>
[TemplateKind("skeleton")]
public sealed class SkeletonAnimation : Component
{
    private SceneObject? _figure;
    private Animator? _animator;

    /// <summary>The figure's template. A change takes effect with the next call of <see cref="Initialize"/>.</summary>
    public Template? Skeleton { get; set; }

    /// <summary>Name of the clip that plays first.</summary>
    public string Animation { get; set; } = "animation";

    public bool IsLoop { get; set; } = true;

    /// <summary>Playback speed from the next <see cref="Play"/> on; 0 freezes the figure.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether no clip is playing.</summary>
    public bool IsOver => _animator is null || !_animator.IsPlaying;

    /// <summary>Creates the figure again from the current skeleton. Without a skeleton nothing is shown.</summary>
    public void Initialize()
    {
        DestroyNow(_figure);
        _figure = Skeleton != null ? Skeleton.Instantiate(Object) : null;
        _animator = _figure != null ? _figure.GetComponentInChildren<Animator>() : null;
        Play(Animation, IsLoop);
    }

    /// <summary>Starts a clip from its beginning. Returns false if the figure has no such clip.</summary>
    public bool Play(string name, bool loop)
    {
        if (_animator is null)
            return false;
        _animator.Speed = Speed;
        return _animator.Play(name, loop);
    }

    protected internal override void OnStarted()
    {
        if (_figure is null)
            Initialize();
    }
}
