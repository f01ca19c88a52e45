using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Answers client editions that poll a separate payment server for deliveries.</summary>
internal sealed class @pay : GameAction
{
    /// <summary>
    /// Returns the delivered items. "rewards" is empty, because the notification of the delivery has already shown
    /// them.
    /// </summary>
    public void queryOrderResult()
    {
        Player.MarkChanged("money");
        Reply["syncItem"] = Orders.TakeDelivered(Player);
        Reply["rewards"] = new JsonArray();
    }
}
