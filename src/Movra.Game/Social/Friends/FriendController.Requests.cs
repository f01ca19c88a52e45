/*
 * Sends the player's friend actions to the server and keeps the stored friend data in step with
 * the replies. Most methods check a local limit where there is one and then call Request, which
 * shows the message, merges the reply into the store and calls the callback, in that order. The
 * show_message arguments only silence messages and don't affect the requests.
 */
namespace Movra.Game;

public partial class FriendController
{
    public void SearchFriend(string? name, UIEventCallback? cb, bool show_message)
    {
        // Bypasses the shared Request method, because a search result must not be merged into the
        // friend data.
        if (string.IsNullOrEmpty(name))
            ShowMessage("Friend_System_tips2", show_message);
        else
            GlobalManager.requestMgr.Request("FriendAction.searchFriend", JsonTree.Create("name", name),
                (_, _, _, reply) =>
                    cb?.Invoke(reply));
    }

    public void FriendApply(string uidk, UIEventCallback? cb, bool show_message)
    {
        // At the limit nothing is sent, and the callback isn't called.
        if (FriendCount >= MaxFriendCount)
            ShowMessage("msg_addFriend_tips2", show_message);
        else
            Request("friendApply", uidk, cb, _ => ShowMessage("msg_addFriend_tips7", show_message));
    }

    /// <summary>Requests the friends, friend requests and gift counters from the server.</summary>
    public void GetFriendList(UIEventCallback? cb) => Request("friendList", null, cb);

    public void AgreeApply(string uidk, UIEventCallback? cb) => Request("agreeApply", uidk, cb);

    public void AgreeAllApply(UIEventCallback? cb, bool show_message) => Request("agreeAllApply", null, cb, reply =>
    {
        // Runs before the reply is stored, so FriendCount is still the old number. With 10
        // friends, a reply that lists 12 shows the message, and one that lists 10 doesn't.
        ShowMessage("msg_addFriend_tips4", show_message
            && reply.SubTree("friendList").SubTrees().Count() != FriendCount);
        // Shows one message for each applicant listed here, with the name taken from the reply's
        // own request list.
        foreach (var uidk in reply.GetStringList("maxFriendList"))
            ShowMessage(UnionTexts.Escaped(reply, $"applyList.{uidk}.name") + Localization.Get("friend_count_limit"),
                show_message);
    });

    public void IgnoreApply(string uidk, UIEventCallback? cb) => Request("ignoreApply", uidk, cb);

    public void IgnoreAllApply(UIEventCallback? cb) => Request("ignoreAllApply", null, cb);

    public void SendFriendGift(string uidk, UIEventCallback? cb, bool show_message)
    {
        if (CanSendGift)
            Request("sendFriendGift", uidk, cb, _ => ShowMessage("DF_tips12", show_message));
        else
            ShowMessage("msg_DF_gift_tips_1", show_message);
    }

    /// <summary>Claims the gift that a friend has sent.</summary>
    public void GetFriendGift(string uidk, UIEventCallback? cb, bool show_message)
    {
        if (CanClaimGift)
            Request("getFriendGift", uidk, cb, _ => ShowMessage("word_ClaimSuc", show_message));
        else
            ShowMessage("word_DailyLimit", show_message);
    }

    /// <summary>Claims the gifts of all friends and sends gifts to all friends, up to the daily limits.</summary>
    public void GetAndSendGift(UIEventCallback? cb, bool show_message)
    {
        // Read before sending, so the message matches what was possible then: claiming only, both,
        // or sending only. If neither was, the request still goes out but no message appears.
        var (canSendAny, canClaimAny) = (AnyFriend("canSend"), AnyFriend("canGet"));
        if (CanSendGift || CanClaimGift)
            Request("getAndSendGift", null, cb, _ =>
                ShowMessage(!canSendAny ? "word_ClaimSuc" : canClaimAny ? "word_ClaimAndGift_Suc" : "DF_tips12",
                    show_message && (canSendAny || canClaimAny)));
        else
            ShowMessage("word_DailyLimit", show_message);
    }

    public void DelFriend(string uidk, UIEventCallback? cb, bool show_message) =>
        Request("delFriend", uidk, cb, _ => ShowMessage("msg_addFriend_tips8", show_message));

    private static void ShowMessage(string message, bool isShown)
    {
        if (isShown)
            UIMgr.instance.ShowMessage(message);
    }

    /// <summary>
    /// Sends a request, then stores the lists and counters that the reply contains.
    /// </summary>
    /// <param name="beforeUpdate">Called with the reply before the stored values change.</param>
    private void Request(string action, string? uidk, UIEventCallback? cb, UIEventCallback? beforeUpdate = null) =>
        GlobalManager.requestMgr.Request(
            "FriendAction." + action, uidk is null ? [] : JsonTree.Create("fuidk", uidk), (_, _, _, reply) =>
            {
                beforeUpdate?.Invoke(reply);
                // Works on copies, so neither the stored tree nor the reply that the callback
                // receives is changed by the merge.
                var data = Store.GetSubJsonTree("friendList")?.Clone() ?? [];
                // Each key in the reply replaces the whole stored value, and missing keys stay. A
                // reply with only "sendCount" therefore leaves "applyList" alone, while a list
                // must arrive complete.
                foreach (var (key, value) in reply.Clone())
                    if (key is not ("maxFriendList" or "syncItem"))
                        data[key] = value;
                Store.SetSubJsonTree("friendList", data);
                cb?.Invoke(reply);
            });
}
