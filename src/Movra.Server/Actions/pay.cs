using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What editions with a pay server of their own poll.</summary>
internal sealed class @pay : GameAction
{
    /// <summary>There are no rewards to show: the notice of a delivery has done that.</summary>
    public void queryOrderResult()
    {
        Player.MarkChanged("money");
        Reply["syncItem"] = Orders.TakeDelivered(Player);
        Reply["rewards"] = new JsonArray();
    }
}
