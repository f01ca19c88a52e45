namespace Movra.Game;

/// <summary>Sums up the buffs that features apply.</summary>
public class ZubBuffController : XActorBehaviour;
