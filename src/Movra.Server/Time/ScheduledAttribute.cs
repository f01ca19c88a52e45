namespace Movra.Server;

/// <summary>
/// Marks a static method that the <see cref="Scheduler"/> runs as a job. The method takes the transaction and a key.
/// Its name must never change, because databases contain it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class ScheduledAttribute : Attribute;
