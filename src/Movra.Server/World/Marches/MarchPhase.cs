namespace Movra.Server;

/// <summary>What a march is doing. Clients use the same numbers.</summary>
internal enum MarchPhase
{
    Out = 1,
    Back,
    Ended,
    Staying,
}
