namespace Movra.Game;

/// <summary>Calls heroes through the magic door.</summary>
public class MagicDoorController : XActorBehaviour;
