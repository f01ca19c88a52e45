namespace Movra.Game;

/// <summary>A call that an attack makes at a time on its own clock.</summary>
public readonly record struct AttackEvent(float ntime, CsCallbackFunc handler);
