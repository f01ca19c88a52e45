namespace Movra.Server;

/// <summary>One request on its way through an action; Player is null until the client has signed in.</summary>
internal sealed record ActionCall(ActionForm Form, Rows Rows, Player? Player, ActionServices Services, long Now);
