namespace Movra.Server;

/// <summary>The condition of an alliance's building, by the numbers that clients know.</summary>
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
