namespace Movra.Game;

/// <summary>The clips of a model, in order. It stands beside them in the template, which fills it.</summary>
public sealed class AnimationClips : Component
{
    public List<Clip> animationClips { get; set; } = [];
}
