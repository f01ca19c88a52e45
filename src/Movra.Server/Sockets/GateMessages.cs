using System.Text.Json.Nodes;
using Movra.Protocol;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class GateMessages : SocketAction
{
    private const string Heard = "heard";

    /// <summary>The ping of the line check, which has no place in the schema.</summary>
    [SignedOut]
    public void REQ_GATE_HEARTBEAT_1() => Connection.Send(SocketFrame.Write(2, "{}"));

    [SignedOut]
    public void REQ_GATE_USER_LOGIN()
    {
        var player = Turn.Services.Accounts.PlayerOfTicket(Turn.Rows, Body.Text("ticket"));
        if (player == 0 || Player.UidkOf(player) != Body.Text("uidk"))
        {
            Send(AckGateUserLoginFail, []);
            return;
        }
        var isWhole = Turn.Services.Sockets.SignIn(
            Connection, player, Body.ContainsKey(Heard) ? Body.Number(Heard) : null);
        Send(AckGateUserLoginSucc,
            new JsonObject { ["is_whole"] = isWhole ? 1 : 0, [Heard] = Connection.Outbox?.Received ?? 0 });
        if (!isWhole && Body.Number(Heard) == 0)
            Send(AckSysNoticeMessage,
                new JsonObject { ["tpId"] = "0", ["data"] = new JsonArray("chat_welcome").ToJsonString() });
        Player.TellMissed();
        foreach (var feature in Feature.All)
            feature.OnConnected(Player);
    }

    public void REQ_GATE_HEARTBEAT()
    {
        if (Body.ContainsKey(Heard))
            Connection.Outbox?.Confirm(Body.Number(Heard));
        Send(AckGateHeartbeat, new JsonObject { ["ct"] = Body.Text("ct") });
    }
}
