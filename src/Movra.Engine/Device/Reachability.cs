namespace Movra.Engine.Device;

/// <summary>How the device is connected.</summary>
public enum Reachability
{
    None,

    /// <summary>Through a phone carrier's network.</summary>
    Carrier,

    /// <summary>Through a local network or a cable.</summary>
    Local,
}
