using System.Text.Json.Nodes;
using Movra.Protocol;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class GateMessages : SocketAction
{
    private const string ReceivedCount = "heard";

    /// <summary>Replies to the client's check of the connection. The schema doesn't contain this message.</summary>
    [Anonymous]
    public void REQ_GATE_HEARTBEAT_1() => Connection.Send(SocketFrame.Write(2, "{}"));

    [Anonymous]
    public void REQ_GATE_USER_LOGIN()
    {
        var player = Tx.Services.Accounts.PlayerOfTicket(Tx.Sql, Body.Text("ticket"));
        if (player == 0 || Player.UidkOf(player) != Body.Text("uidk"))
        {
            Send(AckGateUserLoginFail, []);
            return;
        }
        var isResumed = Tx.Services.Sockets.SignIn(
            Connection, player, Body.ContainsKey(ReceivedCount) ? Body.Long(ReceivedCount) : null);
        Send(AckGateUserLoginSucc,
            new JsonObject { ["is_whole"] = isResumed ? 1 : 0, [ReceivedCount] = Connection.Outbox?.Received ?? 0 });
        if (!isResumed && Body.Long(ReceivedCount) == 0)
            Send(AckSysNoticeMessage,
                new JsonObject { ["tpId"] = "0", ["data"] = new JsonArray("chat_welcome").ToJsonString() });
        Player.PushMissed();
        foreach (var feature in Feature.All)
            feature.OnConnected(Player);
    }

    public void REQ_GATE_HEARTBEAT()
    {
        if (Body.ContainsKey(ReceivedCount))
            Connection.Outbox?.Confirm(Body.Long(ReceivedCount));
        Send(AckGateHeartbeat, new JsonObject { ["ct"] = Body.Text("ct") });
    }
}
