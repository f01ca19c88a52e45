namespace Movra.Game;

/// <summary>
/// An empty controller. Push notifications arrive while the game is closed, so the client has nothing to do for them.
/// </summary>
public class NotificationController : XActorBehaviour;
