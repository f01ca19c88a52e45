namespace Movra.Game;

/// <summary>The rules of items.</summary>
public class ItemController : XActorBehaviour;
