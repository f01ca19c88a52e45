namespace Movra.Game;

/// <summary>A call that an attack has scheduled for a time on its own clock.</summary>
public readonly record struct AttackEvent(float ntime, CsCallbackFunc handler);
