namespace Movra.Game;

/// <summary>Hands socket messages to their listeners by number.</summary>
public class ZubMsgDispatch : XActorBehaviour;
