namespace Movra.Game;

/// <summary>The player's treasures.</summary>
public class TreasureController : XActorBehaviour;
