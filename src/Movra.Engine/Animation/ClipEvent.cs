namespace Movra.Engine.Animation;

/// <summary>
/// Calls a method at a given time of a clip: the callable method with this name on the animated object's components.
/// </summary>
public readonly record struct ClipEvent(float Time, string Method);
