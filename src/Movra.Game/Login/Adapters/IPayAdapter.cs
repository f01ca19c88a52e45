namespace Movra.Game;

/// <summary>A store that sells the game's goods.</summary>
public interface IPayAdapter
{
    /// <summary>
    /// One purchase, a step routine. With the error "event_mode" in the first tree that it yields, an event tells the
    /// outcome.
    /// </summary>
    /// <param name="req">The order.</param>
    IEnumerator StartPay(JsonTree req);

    /// <summary>Delivers what was paid for and never arrived: one order, or all of them for an empty id.</summary>
    void ReplacementOrder(string purchaseJson)
    {
    }

    /// <summary>The player has signed in again: the store has to begin anew.</summary>
    void OnReInitPaySDK(XEvent xe) => Log.Info("OnReInitPaySDK " + xe.ps.GetString("msg"));
}
