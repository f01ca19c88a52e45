/*
 * Sends the alliance's requests about members, ranks and titles, and applies some of the replies
 * to local state. The player's own member list goes to Store, while title changes are passed to
 * the rank screen as an event. An expulsion by a single tap starts in the DoKick overload that
 * takes a rank, which checks permission and asks for confirmation; it then calls the other DoKick
 * or DelRemainPosition. Both of these call ChangeMemberByDoKick and give the resulting record to
 * the callback.
 */
namespace Movra.Game;

// Members, their ranks and their titles.
public partial class ZubUnionController
{
    public void GetUnionMemberPostInfo(string gid, UIEventCallback? cb)
    {
        // Evaluated before the request is sent. The player's own alliance is requested without a
        // gid, and only its reply may replace the stored member list.
        var isPlayersAlliance = isJoinUnion && gid == this.gid;
        Request("GroupAction.member", isPlayersAlliance ? [] : JsonTree.Create("gid", gid), cb, reply =>
        {
            // Checks isJoinUnion again, because the player may leave the alliance while the
            // request is under way; a late reply must not store its members then.
            if (!isPlayersAlliance || !isJoinUnion)
                return;
            Store.SetSubJsonTree(MemberList, reply, fireEvent: false);
            // Copies the player's own rank from the list; if he isn't in it, the stored rank
            // stays.
            if (reply.GetSubJsonTreeList("member")
                .Find(member => member.GetString("uid") == Store.GetString("uidk")) is { } ownEntry)
                Store.SetInt("group.status", ownEntry.GetInt("status"), fireEvent: false);
        }, showLoading: false);
    }

    public void GetUnionMemberRank(string gid, UIEventCallback? cb) =>
        Request("GroupAction.memberRank", JsonTree.Create("gid", gid), cb);

    public void SetGrade(string grade, string memberId, UIEventCallback? cb) =>
        Request("GroupAction.setGrade", JsonTree.Create("grade", grade, "fid", memberId), cb,
            static _ => ShowMessage("guild_tips15", withIcon: true));

    public void DoTransfer(string type, string newLeaderId, UIEventCallback? cb) =>
        Request("GroupAction.doTransfer", JsonTree.Create("type", type, "fid", newLeaderId), cb);

    /// <param name="cb">Called with the updated member list.</param>
    /// <param name="remain_position">1 to reserve the expelled officer's seat for him, otherwise 0.</param>
    public void DoKick(string memberIds, UIEventCallback? cb, int remain_position) =>
        Request("GroupAction.doKick", JsonTree.Create("fid", memberIds, "remain_position", remain_position), reply =>
        {
            Store.SetInt64("group.g_sword", reply.GetInt64("g_sword"));
            // The callback gets this record and not the server's reply; UIStrongestUnionMemberFire
            // reads the "member" list from it.
            var record = ChangeMemberByDoKick(memberIds, remain_position);
            cb?.Invoke(record);
        });

    /// <summary>
    /// Asks for confirmation, and then expels a member or removes the seat that was reserved for him.
    /// </summary>
    public void DoKick(string uidk, int memberStatus, int remain_position, int group_title_id, StdCallbackFunc? cb)
    {
        UIEventCallback done = _ => cb?.Invoke();
        var isOfficer = memberStatus == UnionRank.R4;
        // Requires rank R4 or higher and a target of lower rank, so an R4 member can't expel
        // another R4. An R4 target with a title and no reserved seat leads to a dialog whose tick
        // box decides whether a seat is reserved.
        if (status < UnionRank.R4 || memberStatus >= status)
            ShowMessage("msg_code_208");
        else if (isOfficer && group_title_id != 0 && remain_position == 0)
            UIMessageNotice.Show("guild_tips17", "garde_post_01", showMsgSelect: true,
                btnList: UIMgr.S_BtnKeys_OK_CANCLE, cb: answer =>
                {
                    if (answer.GetInt("btnIndex") == 0)
                        DoKick(uidk, done, answer.GetBool("msgSelected") ? 1 : 0);
                });
        else
            UIMgr.instance.ShowOKCancelMessageBox(
                Localization.Get("guild_tips17"),
                isOfficer && remain_position == 1
                    ? () => DelRemainPosition(uidk, done)
                    : () => DoKick(uidk, done, 0), null);
    }

    public void DelRemainPosition(string memberId, UIEventCallback? cb) =>
        Request("GroupAction.delRemainPosition", JsonTree.Create("fid", memberId), _ =>
        {
            var record = ChangeMemberByDoKick(memberId, 0);
            cb?.Invoke(record);
        });

    public void ReqGroupTitleView(UIEventCallback? cb) =>
        Request("GroupAction.groupTitleView", [], cb, showLoading: false);

    public void ReqSetGroupTitle(string memberId, string title_id, UIEventCallback? cb) => Request(
        "GroupAction.setGroupTitle", JsonTree.Create("fuidk", memberId, "title_id", title_id),
        _ => UpdateUnionTitle(memberId, int.Parse(title_id, CultureInfo.InvariantCulture)), cb);

    /// <summary>
    /// Reports 0 as the title after the removal; DoKick also treats 0 as no title.
    /// </summary>
    public void ReqRemoveGroupTitle(string memberId, string title_id, UIEventCallback? cb) =>
        Request("GroupAction.cleanGroupTitle", JsonTree.Create("fuidk", memberId, "title_id", title_id),
            _ => UpdateUnionTitle(memberId, 0), cb);

    public void UpdateUnionTitle(string uid, int group_title_id)
    {
        if (uid != "")
            UIMgr.instance.OnEvent(
                "StrongestUnionTechRankUI", "UpdateUnionTitle",
                JsonTree.Create("uid", uid, "group_title_id", group_title_id));
    }

    public void ViewOtherPlayerInfo(string uid, UIEventCallback? cb) =>
        Request("UserAction.view", JsonTree.Create("fidk", uid), cb);
}
