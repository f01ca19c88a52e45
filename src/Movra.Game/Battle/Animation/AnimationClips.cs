namespace Movra.Game;

/// <summary>
/// Lists the animation clips of a model. Models without this component use the clips of their animator.
/// </summary>
public sealed class AnimationClips : Component
{
    public List<Clip> animationClips { get; set; } = [];
}
