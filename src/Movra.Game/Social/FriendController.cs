namespace Movra.Game;

/// <summary>Friends and the blacklist.</summary>
public class FriendController : XActorBehaviour;
