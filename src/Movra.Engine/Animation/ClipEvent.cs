namespace Movra.Engine.Animation;

/// <summary>
/// A method that a clip calls at a certain time in seconds. It belongs to a component of the animated object.
/// </summary>
public readonly record struct ClipEvent(float Time, string Method);
