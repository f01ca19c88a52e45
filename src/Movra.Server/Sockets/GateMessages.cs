using System.Text.Json.Nodes;
using Movra.Protocol;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class GateMessages : SocketAction
{
    private const string Heard = "heard";

    /// <summary>The ping of the line check, which has no place in the schema.</summary>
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
        var isWhole = Tx.Services.Sockets.SignIn(
            Connection, player, Body.ContainsKey(Heard) ? Body.Long(Heard) : null);
        Send(AckGateUserLoginSucc,
            new JsonObject { ["is_whole"] = isWhole ? 1 : 0, [Heard] = Connection.Outbox?.Received ?? 0 });
        if (!isWhole && Body.Long(Heard) == 0)
            Send(AckSysNoticeMessage,
                new JsonObject { ["tpId"] = "0", ["data"] = new JsonArray("chat_welcome").ToJsonString() });
        Player.PushMissed();
        foreach (var feature in Feature.All)
            feature.OnConnected(Player);
    }

    public void REQ_GATE_HEARTBEAT()
    {
        if (Body.ContainsKey(Heard))
            Connection.Outbox?.Confirm(Body.Long(Heard));
        Send(AckGateHeartbeat, new JsonObject { ["ct"] = Body.Text("ct") });
    }
}
