namespace Movra.Server;

/// <summary>What stands on a cell, by the numbers that clients know.</summary>
internal enum CellKind
{
    Empty,
    Castle,
    Camp,
    Resource,
    Monster,
    Lair,
    Wonder,
    Fort,
    Flag,
    Mine,
}
