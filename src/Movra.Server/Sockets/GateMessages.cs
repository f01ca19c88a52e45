using System.Text.Json.Nodes;
using Movra.Protocol;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class GateMessages : SocketAction
{
    /// <summary>The ping of the line check, which has no place in the schema.</summary>
    [SignedOut]
    public void REQ_GATE_HEARTBEAT_1() => Connection.Send(SocketFrame.Write(2, "{}"));

    [SignedOut]
    public async Task REQ_GATE_USER_LOGIN()
    {
        var signedIn = await Connection.Hub.SignIn(Connection, Body.Text("uidk"), Body.Text("ticket"));
        Send(signedIn ? AckGateUserLoginSucc : AckGateUserLoginFail, []);
        if (signedIn)
            Send(AckSysNoticeMessage, new JsonObject { ["tpId"] = "0", ["data"] = new JsonArray("chat_welcome").ToJsonString() });
    }

    public void REQ_GATE_HEARTBEAT() => Send(AckGateHeartbeat, new JsonObject { ["ct"] = Body.Text("ct") });
}
