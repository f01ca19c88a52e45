using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class ChatMessages : SocketAction
{
    private const int Longest = 1000;

    /// <summary>Posts to the world channel or that of a language. Senders see their own message by its way back too.</summary>
    public void REQ_CHAT()
    {
        var (channel, content, json) = (Body.Int("tp"), Body.Text("content"), Body.Text("json"));
        if (channel is not (1 or 3) || content.Length + json.Length is 0 or > Longest)
            return;
        var sender = Player.Data;
        var message = new JsonObject
        {
            ["channel"] = channel,
            ["content"] = content,
            ["json"] = json,
            ["time"] = Turn.Services.Options.Clock.GetUtcNow().ToUnixTimeMilliseconds().ToString(),
            ["msgId"] = Guid.NewGuid().ToString("N"),
            ["uid"] = sender.Text("uidk"),
            ["k"] = sender.Text("k"),
            ["name"] = sender.Text("lord.name"),
            ["nickname"] = sender.Text("lord.nickName"),
            ["head"] = sender.Text("lord.head"),
            ["pHead"] = sender.Int("lord.p_head"),
            ["countryCode"] = sender.Text("lord.country_code"),
            ["vipLv"] = sender.Int("user_info.vip_lv"),
        };
        Turn.Pushes.ToKingdom(Player.Place.Kingdom, AckChat, new JsonObject { ["chatData"] = new JsonArray(message) });
    }
}
