using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Animation;

/// <summary>
/// A figure among widgets that is put together from pictures and moved by clips. Its skeleton is a template with the
/// pictures and the clips; it can be swapped while it is seen.
/// </summary>
[TemplateKind("skeleton")]
public sealed class SkeletonAnimation : Component
{
    private SceneObject? _figure;
    private Animator? _animator;

    /// <summary>Takes effect with <see cref="Initialize"/>, or when it first shows.</summary>
    public Template? Skeleton { get; set; }

    /// <summary>The clip that it begins with.</summary>
    public string Animation { get; set; } = "animation";

    public bool IsLoop { get; set; } = true;

    /// <summary>How fast it moves; 0 holds it.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>The clip under way has ended.</summary>
    public bool IsOver => _animator is null || !_animator.IsPlaying;

    /// <summary>Builds the figure anew from the present skeleton. Without one nothing is seen.</summary>
    public void Initialize()
    {
        DestroyNow(_figure);
        _figure = Skeleton != null ? Skeleton.Instantiate(Object) : null;
        _animator = _figure != null ? _figure.GetComponentInChildren<Animator>() : null;
        Play(Animation, IsLoop);
    }

    /// <summary>Starts a clip from its beginning; false when the figure has none of that name.</summary>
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
