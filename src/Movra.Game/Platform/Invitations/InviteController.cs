namespace Movra.Game;

/// <summary>Loads the state of the player's invitations to friends into the store, as "fbInviteView".</summary>
public class InviteController : XActorBehaviour
{
    private static readonly string[] s_viewKeys =
    [
        "can_get", "already_got", "week_limit", "invite_num_state", "invite_num", "code_num", "friend_lv_state",
        "invite_code", "invite_url", "invite_url_qr", "invite_link", "last_time",
    ];

    public void GetInviteView(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("FriendAction.inviteView", new JsonTree(), (_, _, _, reply) =>
        {
            var changes = new JsonTree();
            foreach (var key in s_viewKeys)
                changes["fbInviteView." + key] = reply.GetObject(key) ?? 0;
            Object.GetPropController().UpdatePropertySet(changes);
            cb?.Invoke(reply);
        });
}
