namespace Movra.Game;

/// <summary>The player's purchase orders.</summary>
public class PayController : XActorBehaviour;
