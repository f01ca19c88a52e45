namespace Movra.Game;

/// <summary>Invitations to friends.</summary>
public class InviteController : XActorBehaviour;
