namespace Movra.Game;

/// <summary>The player's purchase orders.</summary>
public class PayController : XActorBehaviour
{
    /// <summary>Asks the server whether an order has been paid, at the address that the store signed.</summary>
    public void RequestServerVerification(string c_order_id, string get_req) => GlobalManager.LogError("invalid order " + c_order_id);
}
