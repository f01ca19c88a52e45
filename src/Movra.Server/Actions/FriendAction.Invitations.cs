using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class FriendAction
{
    /// <summary>
    /// Returns the player's invitation link. The link leads to this machine, so friends can't open it on theirs, and
    /// the counts of invited friends stay empty.
    /// </summary>
    public void inviteView()
    {
        Reply["invite_code"] = InviteCodeOf(Player);
        foreach (var key in (string[])["invite_link", "invite_url", "invite_url_qr"])
            Reply[key] = InviteLinkOf(Player);
        (Reply["invite_num_state"], Reply["friend_lv_state"]) = (new JsonObject(), new JsonObject());
    }

    internal static string InviteLinkOf(Player player) =>
        $"{player.Tx.Services.Address.Http}?invite={InviteCodeOf(player)}";

    private static string InviteCodeOf(Player player) =>
        $"{RandomExtensions.Hash(player.Tx.Seed, player.Id) % 0x100000000:X8}";
}
