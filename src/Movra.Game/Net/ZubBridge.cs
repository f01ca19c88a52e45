namespace Movra.Game;

/// <summary>Sends the game's HTTP actions and applies their replies.</summary>
public partial class ZubBridge : XSmartBehaviour
{
    /// <summary>Sends a failed request again, before all others.</summary>
    public void RetryRequest(JsonTree req)
    {
    }
}
