namespace Movra.Game;

/// <summary>Notices to the player while the game is closed.</summary>
public class NotificationController : XActorBehaviour;
