namespace Movra.Engine;

/// <summary>
/// Marks a method that may be called by its name, from templates, configuration, servers or other objects. Nothing else
/// can be. It takes no argument or one.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CallableAttribute : Attribute;
