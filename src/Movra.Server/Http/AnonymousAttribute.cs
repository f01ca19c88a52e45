namespace Movra.Server;

/// <summary>An action, or a module of them, that clients call before they have signed in.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
internal sealed class AnonymousAttribute : Attribute;
