namespace Movra.Engine.Device;

/// <summary>The kind of network connection that the device has.</summary>
public enum Reachability
{
    None,

    /// <summary>A phone carrier's mobile network.</summary>
    Carrier,

    /// <summary>A local network, wireless or by cable.</summary>
    Local,
}
