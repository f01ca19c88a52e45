namespace Movra.Server;

/// <summary>
/// A static method (turn, key) that the <see cref="Scheduler"/> runs by its name, which is stored: it doesn't change.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class ScheduledAttribute : Attribute;
