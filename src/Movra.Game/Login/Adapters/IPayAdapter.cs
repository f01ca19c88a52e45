namespace Movra.Game;

/// <summary>A store that sells the game's goods.</summary>
public interface IPayAdapter
{
    /// <summary>
    /// Makes one purchase. The first tree that the routine yields contains the "error". With "event_mode", an event
    /// reports the outcome later.
    /// </summary>
    /// <param name="req">The order.</param>
    IEnumerator StartPay(JsonTree req);

    /// <summary>Reports paid but undelivered purchases to the game server again.</summary>
    /// <param name="purchaseJson">The purchase; empty for all purchases stored on this device.</param>
    void ReplacementOrder(string purchaseJson)
    {
    }

    /// <summary>Called when the player has signed in again, so that the store can reconnect.</summary>
    void OnReInitPaySDK(XEvent xe) => Log.Info("OnReInitPaySDK " + xe.ps.GetString("msg"));
}
