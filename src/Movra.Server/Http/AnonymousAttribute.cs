namespace Movra.Server;

/// <summary>Marks an action, or a whole module of actions, that clients can call before they have signed in.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
internal sealed class AnonymousAttribute : Attribute;
