namespace Movra.Game;

/// <summary>The player's alliance.</summary>
public class ZubUnionController : XActorBehaviour;
