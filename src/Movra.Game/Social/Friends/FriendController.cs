namespace Movra.Game;

/// <summary>The player's friends, the friend requests he has received, and daily gifts.</summary>
public partial class FriendController : XActorBehaviour
{
    /// <summary>The seconds until a friend request expires.</summary>
    public const int FirendApplyActiveTime = 604800;

    /// <summary>The red points for new friend requests, and for gifts that can be claimed or sent.</summary>
    public const string EVENT_Friend_ApplyList = "MORE.friend.applyList", EVENT_Friend_Onekey = "MORE.friend.onekey";

    public JsonTree FriendData => Store.GetSubJsonTree("friendList") ?? JsonTree.Empty;

    public List<JsonTree> FriendList => GetRecords("friendList");

    public List<JsonTree> FriendApplyList => GetRecords("applyList");

    /// <summary>The times at which the player sent friend requests, by the receiver's id.</summary>
    public JsonTree FriendApplyLog => FriendData.SubTree("applyLog");

    public bool IsUnlock => Object.Need<FeatureController>().CheckFeatureIsUnlock("FRIEND");

    public int FriendCount => FriendList.Count;

    public int MaxFriendCount => GetLimit("friend_max");

    public int MaxSendFriendPointCount => GetLimit("love_sent");

    public int MaxGetFriendPointCount => GetLimit("love_got");

    /// <summary>The friend points that the player has.</summary>
    public int HasFriendPointCount => Object.GetZubItemController().GetItemCount("SHIP");

    public int CurSendFriendPointCount => FriendData.GetInt("sendCount");

    public int CurGetFriendPointCount => FriendData.GetInt("getCount");

    /// <summary>Whether the player has seen the friend requests since they last changed.</summary>
    public bool s_IsSeeApplyList
    {
        get;
        set
        {
            field = value;
            UpdateRedPoint();
        }
    }

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private bool CanSendGift => CurSendFriendPointCount < MaxSendFriendPointCount;

    private bool CanClaimGift => CurGetFriendPointCount < MaxGetFriendPointCount;

    public bool IsFriend(string uidk) => FriendList.Exists(friend => friend.GetString("uidk") == uidk);

    /// <summary>Whether the player has sent another player a friend request that hasn't expired.</summary>
    public bool IsOnApply(string uidk) => Now - FriendApplyLog.GetInt(uidk) < FirendApplyActiveTime;

    /// <summary>
    /// Returns the state of the friend button for a player: 0 hidden, 1 already a friend, 2 request sent, 3 can be
    /// asked.
    /// </summary>
    public int GetFriendBtnState(string uidk)
    {
        var player = Object.GetMainActorController();
        return player.IsUidInBlackList(uidk) || uidk == player.uidk || !IsUnlock
            ? 0
            : IsFriend(uidk) ? 1 : IsOnApply(uidk) ? 2 : 3;
    }

    public void SetFriendBtnListener(
        int state, string uidk, SceneObject btn, UIEventCallback? cb1, UIEventCallback? cb2, UIEventCallback? cb3)
    {
        if (state == 1)
            btn.SetListener(() =>
                UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("Friend_System_tips4"),
                    () => DelFriend(uidk, cb1, true), null));
        else if (state == 2)
            btn.SetListener(() =>
            {
                ShowMessage("Friend_System_applying", true);
                cb2?.Invoke(JsonTree.Empty);
            });
        else if (state == 3)
            btn.SetListener(() => FriendApply(uidk, cb3, true));
    }

    public void AddFriendApply(JsonTree? applicant) => Add("applyList", applicant);

    /// <summary>Removes a friend from the list without a request to the server.</summary>
    public void RemoveFriend(string uid)
    {
        if (IsFriend(uid))
            Remove("friendList", uid);
    }

    public void RemoveApplyLog(string uid) => Remove("applyLog", uid);

    public void UpdateRedPoint()
    {
        if (!IsUnlock)
            return;
        var guide = Object.Need<GuideController>();
        guide.SetHandleState(EVENT_Friend_ApplyList, !s_IsSeeApplyList && FriendApplyList.Count > 0);
        guide.SetHandleState(EVENT_Friend_Onekey,
            CanSendGift && AnyFriend("canSend") || CanClaimGift && AnyFriend("canGet"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_ADD_FRIEND_INFO, this, NewFriendInfo);
        Store.SetPropertyChangeEventListener("friendList", this, _ => UpdateRedPoint());
        Store.SetPropertyChangeEventListener("friendList.applyList", this, _ =>
        {
            s_IsSeeApplyList = false;
            CheckExpiredApplyList();
        });
        UpdateRedPoint();
        CheckExpiredApplyList();
    }

    private static int GetLimit(string key) => ConfigManager.GetConfig("kelda_rule")?.GetInt(key) ?? 0;

    private List<JsonTree> GetRecords(string listName) =>
        [.. FriendData.SubTree(listName).SubTrees().Select(static record => record.Row)];

    private bool AnyFriend(string flag) => FriendList.Exists(friend => friend.GetInt(flag) == 1);

    private void NewFriendInfo(XEvent e)
    {
        var uidk = e.ps.GetString("uidk");
        switch (e.ps.GetInt("type"))
        {
            case 1 when JsonTree.ParseReceived(e.ps.GetString("json")) is { } applicant:
                applicant.SetInt("applyTime", Now);
                AddFriendApply(applicant);
                break;
            case 2:
                Add("friendList", JsonTree.ParseReceived(e.ps.GetString("json")));
                Remove("applyList", uidk);
                break;
            case 3 when IsFriend(uidk):
                UpdateList("friendList", friends => friends.SetInt(uidk + ".canGet", 1));
                break;
            case 4:
                RemoveFriend(uidk);
                break;
            case 5:
                RemoveApplyLog(uidk);
                break;
            case 6:
                Remove("applyList", uidk);
                break;
        }
    }

    /// <summary>
    /// Removes the oldest friend request if it has expired; otherwise checks again when it expires. Each removal
    /// triggers another check.
    /// </summary>
    private void CheckExpiredApplyList()
    {
        var applications = FriendData.SubTree("applyList").SubTrees().ToList();
        if (applications.Count == 0 || !IsUnlock)
            return;
        var (key, oldest) = applications.MinBy(static application => application.Row.GetInt("applyTime"));
        if (oldest.GetInt("applyTime") + FirendApplyActiveTime - Now is > 0 and var delay)
            TimerMgr.instance.SetDelayTimer(this, nameof(CheckExpiredApplyList), delay, CheckExpiredApplyList);
        else
            Remove("applyList", key);
    }

    private void Add(string listName, JsonTree? record)
    {
        if (record?.GetString("uidk") is { Length: > 0 } uidk)
            UpdateList(listName, records => records[uidk] = record);
    }

    private void Remove(string listName, string uidk)
    {
        if (uidk != "")
            UpdateList(listName, records => records.Remove(uidk));
    }

    private void UpdateList(string listName, Action<JsonTree> change)
    {
        var copy = FriendData.GetSubJsonTree(listName)?.Clone() ?? [];
        change(copy);
        Store.SetSubJsonTree("friendList." + listName, copy);
    }
}
