namespace Movra.Server;

/// <summary>What stands on a cell. Clients use the same numbers.</summary>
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
