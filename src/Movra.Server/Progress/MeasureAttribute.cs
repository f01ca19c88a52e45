namespace Movra.Server;

/// <summary>
/// Marks a static method that measures a player's state, such as the level of his castle. The method takes the player
/// and a target. Rows of the table "deeds" refer to it by name.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class MeasureAttribute : Attribute;
