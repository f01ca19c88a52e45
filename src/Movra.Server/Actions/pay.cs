using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Requests of editions that have a payment server of their own and poll it for deliveries.</summary>
internal sealed class @pay : GameAction
{
    /// <summary>
    /// Returns the delivered items. "rewards" is empty, because the notice of the delivery has already shown them.
    /// </summary>
    public void queryOrderResult()
    {
        Player.MarkChanged("money");
        Reply["syncItem"] = Orders.TakeDelivered(Player);
        Reply["rewards"] = new JsonArray();
    }
}
