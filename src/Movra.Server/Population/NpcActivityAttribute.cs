namespace Movra.Server;

/// <summary>
/// Marks a static method in which an NPC does something that concerns a connected player. The method takes this player,
/// and returns false if there was nothing to do.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class NpcActivityAttribute : Attribute;
