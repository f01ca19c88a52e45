using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class FriendAction
{
    /// <summary>The player's link. It leads to this machine, so nobody can come by it, and the counts stay at 0.</summary>
    public void inviteView()
    {
        var code = $"{Chance.Mix(Turn.Seed, Player.Id) % 0x100000000:X8}";
        Reply["invite_code"] = code;
        foreach (var key in (string[])["invite_link", "invite_url", "invite_url_qr"])
            Reply[key] = $"{Services.Address.Http}?invite={code}";
        (Reply["invite_num_state"], Reply["friend_lv_state"]) = (new JsonObject(), new JsonObject());
    }
}
