using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class FriendAction
{
    /// <summary>
    /// The player's link. It leads to this machine, so nobody can come by it, and the counts stay at 0.
    /// </summary>
    public void inviteView()
    {
        Reply["invite_code"] = CodeOf(Player);
        foreach (var key in (string[])["invite_link", "invite_url", "invite_url_qr"])
            Reply[key] = LinkOf(Player);
        (Reply["invite_num_state"], Reply["friend_lv_state"]) = (new JsonObject(), new JsonObject());
    }

    internal static string LinkOf(Player player) => $"{player.Tx.Services.Address.Http}?invite={CodeOf(player)}";

    private static string CodeOf(Player player) =>
        $"{RandomExtensions.Hash(player.Tx.Seed, player.Id) % 0x100000000:X8}";
}
