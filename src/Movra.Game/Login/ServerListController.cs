namespace Movra.Game;

/// <summary>The kingdoms and their servers.</summary>
public class ServerListController : XActorBehaviour;
