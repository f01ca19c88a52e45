namespace Movra.Game;

/// <summary>
/// The animation clips of a model, in order, when its template declares them apart from the animator.
/// </summary>
public sealed class AnimationClips : Component
{
    public List<Clip> animationClips { get; set; } = [];
}
