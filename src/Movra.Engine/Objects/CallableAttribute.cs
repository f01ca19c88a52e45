namespace Movra.Engine;

/// <summary>
/// Marks a method that templates, configuration, servers and other objects may call by its name. Unmarked methods can't
/// be called that way. The method takes at most one argument.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CallableAttribute : Attribute;
