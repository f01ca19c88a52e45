namespace Movra.Game;

/// <summary>The dice game.</summary>
public class DiceController : XActorBehaviour;
