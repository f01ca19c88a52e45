namespace Movra.Game;

// Keeps the record of the player's alliance and its member list up to date.
public partial class ZubUnionController
{
    /// <summary>
    /// Fired after members have joined, left, changed their rank or edited the alliance.
    /// </summary>
    public const string UnionChanged = "union_changed";

    private const string MemberList = "group.memberListInfo";

    private enum MemberChange
    {
        Joined = 1,
        Changed = 2,
        Left = 3,
        Dissolved = 4,
    }

    public void GetMyUnionInfo(UIEventCallback? cb) => Request("GroupAction.myGroup", [], cb, reply =>
    {
        var record = reply.GetSubJsonTree("group");
        // Keeps the stored member list, because the reply has none and an open screen may still use it.
        if (record is not null && record.GetString("gid") == gid && Store.GetSubJsonTree(MemberList) is { } members)
            record["memberListInfo"] = members;
        // Keeps the notice about a vote until the player has read it, because the server reports it only once.
        var hasNotice = reply.GetBool("impeach_tip") || Store.GetBool("group.impeach_tip");
        Store.SetSubJsonTree("group", record, fireEvent: false);
        Store.SetInt("group.first_move_city", reply.GetInt("first_move_city"), fireEvent: false);
        Store.SetBool("group.impeach_tip", hasNotice, fireEvent: false);
    });

    /// <summary>
    /// Stores the alliance that the player has joined or founded. Does nothing if he has only applied.
    /// </summary>
    public void AddGroupData(JsonTree msg)
    {
        if (msg.GetInt("pass", 1) == 0)
            return;
        var record = msg.GetSubJsonTree("group") ?? JsonTree.Empty;
        var changes = new JsonTree();
        if ((msg.ContainsKey("status") ? msg : record) is var rankSource && rankSource.ContainsKey("status"))
            changes["group.status"] = rankSource.GetInt("status");
        foreach (var key in (string[])["gid", "g_name", "g_s_name"])
            changes["group." + key] = record.GetString(key);
        changes["group.group_gold"] = record.GetInt("group_gold");
        changes["group.group_gold_cur"] = record.GetInt("group_gold_cur");
        changes["group.group_gold_max"] = record.GetInt("group_gold_max", MaxCoinsPerPeriod);
        Store.UpdatePropertySet(changes);
        if (record.GetSubJsonTree("tipNum") is { } tipNum)
            Mail.SetTipNumDic(tipNum);
        ReloadBuildings();
        ZubBridge.WithBackgroundRequests(() =>
        {
            Object.Need<ZubBookMarkController>().ReqUnionMark(null);
            Object.GetActivityController().sendHttpGuildActivityInfo(null);
        });
        Object.GetWorldController().SendMsgMassGroupReq();
        Object.FireEvent(CommonEventName.Update_Queue_Item_Info,
            JsonTree.Create("type", 1, "isShow", true, "idu", "all"));
    }

    public void RemoveGroupData()
    {
        Store.UpdatePropertySet(new JsonTree
        {
            ["group"] = null, ["group_tech_update"] = null, ["groupActivity.myTask"] = null,
        });
        // Closes the alliance's open screens first. Otherwise, the next steps would make them request data that only
        // members may see.
        Object.FireEvent("OnRemoveGroup", null);
        // Notifies the listeners to "group.gid", because removing the whole record doesn't.
        Store.FirePropertyChangeEvent("group.gid");
        EndImpeachment();
        foreach (var kind in (int[])[UnionRedPoint.Help, UnionRedPoint.Gift, UnionRedPoint.Message, UnionRedPoint.Join])
            Mail.ClearRedByType(kind);
        Object.GetWorldController().ClearRallies();
        Object.GetChatController().RemoveUnionMessages();
        Object.GetZubBuffController().UpdateUnionTechBuff();
        ZubBridge.WithBackgroundRequests(() => Object.Need<ZubBookMarkController>().ReqUnionMark(null));
    }

    public void ChangeGroupStatus(int groupStatus) =>
        Store.UpdatePropertySet(new JsonTree { ["group.status"] = groupStatus });

    /// <summary>Removes members from the stored list, or marks their seats as reserved.</summary>
    /// <param name="fid">The ids of the members, separated by commas.</param>
    /// <param name="remain_position">If this isn't 0, the expelled members' seats are reserved for them.</param>
    /// <returns>The members' record after the change.</returns>
    public JsonTree ChangeMemberByDoKick(string fid, int remain_position)
    {
        var uids = fid.Split(',');
        var removed = 0;
        var record = EditMembers(members =>
        {
            if (remain_position == 0)
                removed = members.RemoveAll(member =>
                    uids.Contains(member.GetString("uid")) && member.GetInt("remain_position") == 0);
            foreach (var member in members.FindAll(member => uids.Contains(member.GetString("uid"))))
            {
                // Removes a reserved seat. It isn't counted in "removed", because the member count doesn't include
                // reserved seats.
                if (remain_position == 0)
                    members.Remove(member);
                else
                    member.SetInt("remain_position", remain_position);
            }
        });
        UIMgr.instance.OnEvent("StrongestUnionMemberUI", "UpdateRequest", record);
        if (removed > 0 && Store.GetInt("group.member") is > 0 and var count)
        {
            Store.SetInt("group.member", Math.Max(0, count - removed), fireEvent: false);
            UIMgr.instance.OnEvent("StrongestUnionUI", "UpdataMessageInfo", group);
        }
        return record;
    }

    /// <summary>
    /// Edits the stored member list and returns the record that contains it. The record is empty if no list has been
    /// loaded.
    /// </summary>
    private JsonTree EditMembers(Action<List<JsonTree>> edit)
    {
        if (Store.GetSubJsonTree(MemberList) is not { } memberData || !memberData.ContainsKey("member"))
            return [];
        var members = memberData.GetSubJsonTreeList("member");
        edit(members);
        memberData.SetSubJsonTreeList("member", members);
        return memberData;
    }

    private void OnMemberSync(XEvent e)
    {
        try
        {
            var change = (MemberChange)e.ps.GetInt("type");
            if (e.ps.GetSubJsonTree("memberData") is { } member)
                SyncMember(change, member, e.ps);
            if (isJoinUnion)
                Object.FireEvent(UnionChanged, null);
            if (change is MemberChange.Joined or MemberChange.Left or MemberChange.Dissolved)
                ReloadMap();
        }
        catch (Exception exception)
        {
            GlobalManager.LogException(exception, JsonTree.Create("msg==null?", e.ps is null));
        }
    }

    /// <summary>
    /// Reloads the visible part of the map, because other players may have become friends or enemies.
    /// </summary>
    private void ReloadMap()
    {
        if (UIMain.inWorld)
            Object.GetWorldController().ReqLastMapGridData();
    }

    private void SyncMember(MemberChange change, JsonTree member, JsonTree message)
    {
        var uid = member.GetString("uid");
        if (change == MemberChange.Joined)
            UnionGrowthTaskView(null);
        UIMgr.instance.OnEvent("StrongestUnionTechRankUI", "UpdateUnionMember", message);
        if (uid == Store.GetString("uidk"))
        {
            if (change is MemberChange.Left or MemberChange.Dissolved)
            {
                RemoveGroupData();
                ShowMessage(change == MemberChange.Left ? "mail_function_19" : "guild_tips16");
                return;
            }
            UpdateMembership(member);
        }
        if (change == MemberChange.Left)
        {
            ChangeMemberByDoKick(uid, member.GetInt("remainPosition"));
            return;
        }
        var record = change == MemberChange.Changed ? EditMembers(members => MergeMember(members, member)) : [];
        UIMgr.instance.OnEvent("StrongestUnionMemberUI", "UpdateRequest", record);
    }

    private void UpdateMembership(JsonTree record)
    {
        var isNew = gid != record.GetString("gid");
        if (isNew && isJoinUnion)
            RemoveGroupData();
        Store.SetString("group.gid", record.GetString("gid"), fireEvent: false);
        Store.SetInt("group.status", record.GetInt("status"), fireEvent: false);
        if (record.ContainsKey("group_title_id"))
            Store.SetInt("group.group_title_id", record.GetInt("group_title_id"), fireEvent: false);
        // Loads the new alliance's record, which the client doesn't have yet after an accepted application or a merger.
        if (isNew)
            GetMyUnionInfo(AddGroupData);
    }

    private void OnResynced(XEvent e)
    {
        if (e.ps.GetSubJsonTree("group") is { } record && record.GetString("gid") != "")
        {
            UpdateMembership(record);
            Mail.SetTipNumDic(record.GetSubJsonTree("tipNum") ?? JsonTree.Empty);
        }
        else if (isJoinUnion)
        {
            RemoveGroupData();
        }
    }

    private static void MergeMember(List<JsonTree> members, JsonTree changed)
    {
        // If all officer seats are taken, a new officer replaces the reserved seat that expires first.
        var officers = members.FindAll(static member => member.GetInt("status") == UnionRank.R4);
        if (changed.GetInt("status") == UnionRank.R4
            && officers.Count >= ConfigManager.GetConfig("union")?.GetInt("member.8")
            && !officers.Exists(member => member.GetString("uid") == changed.GetString("uid"))
            && officers.Where(static member => member.GetInt("remain_time") != 0)
                .MinBy(static member => member.GetInt("remain_time"))
                is { } reservedSeat)
            members.Remove(reservedSeat);
        members.FindLast(member => member.GetString("uid") == changed.GetString("uid"))?.Merge(changed);
    }

    private void OnBadgeCounts(XEvent e)
    {
        foreach (var tip in e.ps.GetSubJsonTreeList("redTip")
            .Where(static tip => tip.GetInt("k") == UnionRedPoint.Impeach))
        {
            if (tip.GetInt("v") == 1)
                ZubBridge.WithBackgroundRequests(() => ImpeachActionView(null));
            else
                EndImpeachment();
        }
    }

    private void EndImpeachment() => Store.SetInt("impeachView.voteEndTime", 0);
}
