namespace Movra.Server;

/// <summary>The condition of an alliance's building. Clients use the same numbers.</summary>
internal enum SiteState
{
    Rising = 1,
    Whole,
    Burning,
    Damaged,
    Yielding = 6,
    Gathered,
    Demolished,
}
