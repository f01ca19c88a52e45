namespace Movra.Server;

public sealed class LoopbackOptions
{
    /// <summary>0 takes a free one.</summary>
    public int Port { get; init; }

    /// <summary>What clients download: manifests, bundles, notice; laid out as on a download server.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Where the players are kept; without one they live as long as the server.</summary>
    public string? DatabaseFile { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Misbehaviour on demand, for tests of clients only.</summary>
    public FaultPlan? Faults { get; init; }
}
