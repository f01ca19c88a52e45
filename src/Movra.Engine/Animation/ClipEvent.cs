namespace Movra.Engine.Animation;

/// <summary>
/// A method call at a given time of a clip. It reaches the callable methods of the animated object's components.
/// </summary>
public readonly record struct ClipEvent(float Time, string Method);
