namespace Movra.Game;

/// <summary>
/// Stands for the notifications that the player gets while the game is closed. The client has nothing to do for them.
/// </summary>
public class NotificationController : XActorBehaviour;
