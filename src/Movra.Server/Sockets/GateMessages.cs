/*
 * Signs a client in by its ticket and keeps the message counts of both sides in step. The login
 * ties the connection to a player, and replies before it pushes what he missed. Later heartbeats
 * can confirm further messages, which the outbox then deletes.
 */
using System.Text.Json.Nodes;
using Movra.Protocol;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class GateMessages : SocketAction
{
    private const string ReceivedCountKey = "heard";

    /// <summary>
    /// Replies to a client that measures the delay of its connection. The protocol's schema doesn't contain this
    /// message.
    /// </summary>
    [Anonymous]
    public void REQ_GATE_HEARTBEAT_1() => Connection.Send(SocketFrame.Encode(2, "{}"));

    [Anonymous]
    public void REQ_GATE_USER_LOGIN()
    {
        var player = Tx.Services.Accounts.PlayerOfTicket(Tx.Sql, Body.Text("ticket"));
        if (player == 0 || Player.UidkOf(player) != Body.Text("uidk"))
        {
            Send(AckGateUserLoginFail, []);
            return;
        }
        // Must come before the first use of the Player property, which loads the player by the
        // connection's id, and that is 0 until the sign-in.
        var isResumed = Tx.Services.Sockets.SignIn(
            Connection, player, Body.ContainsKey(ReceivedCountKey) ? Body.Long(ReceivedCountKey) : null);
        Send(AckGateUserLoginSucc,
            new JsonObject
            {
                ["is_whole"] = isResumed ? 1 : 0, [ReceivedCountKey] = Connection.Outbox?.ReceivedCount ?? 0,
            });
        // A new session with a count of 0 gets the welcome; with a count of 12, say, its LastNews
        // entry is removed instead. A resumed session gets neither.
        if (!isResumed && Body.Long(ReceivedCountKey) == 0)
            Send(AckSysNoticeMessage,
                new JsonObject { ["tpId"] = "0", ["data"] = new JsonArray("chat_welcome").ToJsonString() });
        else if (!isResumed)
            Player.ServerData.Remove(Herald.LastNews);
        Player.PushMissed();
        foreach (var feature in Feature.All)
            feature.OnConnected(Player);
    }

    public void REQ_GATE_HEARTBEAT()
    {
        if (Body.ContainsKey(ReceivedCountKey))
            Connection.Outbox?.Acknowledge(Body.Long(ReceivedCountKey));
        Send(AckGateHeartbeat, new JsonObject { ["ct"] = Body.Text("ct") });
    }
}
