namespace Movra.Server;

/// <summary>
/// Marks a static method that returns how far a player has come. It takes the player and a target; rows of the table
/// "deeds" name it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class MeasureAttribute : Attribute;
