namespace Movra.Game;

/// <summary>The root component of the client.</summary>
public sealed partial class GlobalManager : XSmartBehaviour
{
    /// <summary>Set once the client is quitting; no state is switched any more.</summary>
    public static bool isQuitting { get; private set; }
}
