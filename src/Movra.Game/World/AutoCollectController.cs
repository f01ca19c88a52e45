namespace Movra.Game;

/// <summary>Sends marches to gather by themselves.</summary>
public class AutoCollectController : XActorBehaviour;
