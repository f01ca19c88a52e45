namespace Movra.Game;

/// <summary>The player's items.</summary>
public class ZubItemController : XActorBehaviour;
