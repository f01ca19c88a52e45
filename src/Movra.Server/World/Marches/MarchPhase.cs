namespace Movra.Server;

/// <summary>Where a march is, by the numbers that clients know.</summary>
internal enum MarchPhase
{
    Out = 1,
    Back,
    Ended,
    Staying,
}
