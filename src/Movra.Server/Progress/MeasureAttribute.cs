namespace Movra.Server;

/// <summary>
/// A static method (player, target) that tells how far a player has come; the table "deeds" names it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class MeasureAttribute : Attribute;
