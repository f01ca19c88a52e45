namespace Movra.Server;

/// <summary>
/// Marks a static method that the <see cref="Scheduler"/> runs as a job. It takes the transaction and a key. Databases
/// contain the method's name, so it must never change.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class ScheduledAttribute : Attribute;
