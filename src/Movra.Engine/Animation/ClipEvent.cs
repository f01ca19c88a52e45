namespace Movra.Engine.Animation;

/// <summary>A callable method of the animated object's components that a clip calls when it passes a time.</summary>
public readonly record struct ClipEvent(float Time, string Method);
