namespace Movra.Server;

/// <summary>
/// A static method (player) by which seeded lords turn to a connected player; false when there is no occasion for it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class NpcActivityAttribute : Attribute;
