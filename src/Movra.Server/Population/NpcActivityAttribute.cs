namespace Movra.Server;

/// <summary>
/// Marks a static method that lets an NPC do something with a connected player. It takes the player, and returns false
/// if there is nothing to do.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class NpcActivityAttribute : Attribute;
