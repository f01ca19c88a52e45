namespace Movra.Game;

/// <summary>
/// Lists a model's animation clips in order. Models without this component use the clips of their animator.
/// </summary>
public sealed class AnimationClips : Component
{
    public List<Clip> animationClips { get; set; } = [];
}
