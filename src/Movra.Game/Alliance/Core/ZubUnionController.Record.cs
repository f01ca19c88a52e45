namespace Movra.Game;

// Keeps the own record and its member list current.
public partial class ZubUnionController
{
    /// <summary>Fired after a member has changed something about the alliance.</summary>
    public const string ChangedByMember = "union_changed";

    private const string MemberList = "group.memberListInfo";

    private enum MemberNews
    {
        Joined = 1,
        Changed = 2,
        Left = 3,
        Ended = 4,
    }

    public void GetMyUnionInfo(UIEventCallback? cb) => Request("GroupAction.myGroup", [], cb, reply =>
    {
        var record = reply.GetSubJsonTree("group");
        // An open member list still works on this.
        if (record is not null && record.GetString("gid") == gid && Store.GetSubJsonTree(MemberList) is { } members)
            record["memberListInfo"] = members;
        Store.SetSubJsonTree("group", record, fireEvent: false);
        Store.SetInt("group.first_move_city", reply.GetInt("first_move_city"), fireEvent: false);
        Store.SetBool("group.impeach_tip", reply.GetBool("impeach_tip"), fireEvent: false);
    });

    /// <summary>Takes over the reply to joining or founding.</summary>
    public void AddGroupData(JsonTree msg)
    {
        if (msg.GetInt("pass", 1) == 0)
            return;
        var record = msg.GetSubJsonTree("group") ?? JsonTree.Empty;
        var changes = new JsonTree();
        if ((msg.ContainsKey("status") ? msg : record) is var ranked && ranked.ContainsKey("status"))
            changes["group.status"] = ranked.GetInt("status");
        foreach (var key in (string[])["gid", "g_name", "g_s_name"])
            changes["group." + key] = record.GetString(key);
        changes["group.group_gold"] = record.GetInt("group_gold");
        changes["group.group_gold_cur"] = record.GetInt("group_gold_cur");
        changes["group.group_gold_max"] = record.GetInt("group_gold_max", CoinsPerPeriod);
        Store.UpdatePropertySet(changes);
        ReadBuildings();
        Object.GetWorldController().SendMsgMassGroupReq();
        Object.FireEvent(CommonEventName.Update_Queue_Item_Info,
            JsonTree.Create("type", 1, "isShow", true, "idu", "all"));
    }

    public void RemoveGroupData()
    {
        Store.UpdatePropertySet(new JsonTree { ["group"] = null, ["group_tech_update"] = null });
        // Before what follows makes an open page ask for what only members are told.
        Object.FireEvent("OnRemoveGroup", null);
        // Nobody who listens to one value of a record hears that the whole has gone.
        Store.FirePropertyChangeEvent("group.gid");
        if (Store.ContainsKey("groupActivity.myTask"))
            Store.UpdatePropertySet(new JsonTree { ["groupActivity.myTask"] = null });
        EndImpeachment();
        foreach (var kind in (int[])[UnionRedPoint.Help, UnionRedPoint.Gift, UnionRedPoint.Message, UnionRedPoint.Join])
            Mail.ClearRedByType(kind);
        Object.GetWorldController().ForgetRallies();
        Object.GetChatController().ForgetUnionLines();
        Object.GetZubBuffController().UpdateUnionTechBuff();
        ZubBridge.WithBackgroundRequests(() => Object.Need<ZubBookMarkController>().ReqUnionMark(null));
    }

    public void ChangeGroupStatus(int groupStatus) =>
        Store.UpdatePropertySet(new JsonTree { ["group.status"] = groupStatus });

    /// <param name="fid">The members, between commas.</param>
    /// <param name="remain_position">Other than 0 their seats are kept for them.</param>
    /// <returns>The member list.</returns>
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
                // A kept seat that is given up counted as no member.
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

    /// <summary>Gives the list's record, which is empty while none was fetched.</summary>
    private JsonTree EditMembers(Action<List<JsonTree>> edit)
    {
        if (Store.GetSubJsonTree(MemberList) is not { } record || !record.ContainsKey("member"))
            return [];
        var members = record.GetSubJsonTreeList("member");
        edit(members);
        record.SetSubJsonTreeList("member", members);
        return record;
    }

    private void OnMemberSync(XEvent e)
    {
        try
        {
            var news = (MemberNews)e.ps.GetInt("type");
            if (e.ps.GetSubJsonTree("memberData") is { } member)
                SyncMember(news, member, e.ps);
            if (isJoinUnion)
                Object.FireEvent(ChangedByMember, null);
            if (news is MemberNews.Joined or MemberNews.Left or MemberNews.Ended)
                RepaintMap();
        }
        catch (Exception error)
        {
            GlobalManager.LogException(error, JsonTree.Create("msg==null?", e.ps is null));
        }
    }

    /// <summary>Friends and foes differ from before.</summary>
    private void RepaintMap()
    {
        if (UIMain.inWorld)
            Object.GetWorldController().ReqLastMapGridData();
    }

    private void SyncMember(MemberNews news, JsonTree member, JsonTree message)
    {
        var uid = member.GetString("uid");
        if (news == MemberNews.Joined)
            UnionGrowthTaskView(null);
        UIMgr.instance.OnEvent("StrongestUnionTechRankUI", "UpdateUnionMember", message);
        if (uid == Store.GetString("uidk"))
        {
            if (news is MemberNews.Left or MemberNews.Ended)
            {
                RemoveGroupData();
                ShowMessage(news == MemberNews.Left ? "mail_function_19" : "guild_tips16");
                return;
            }
            TakeMembership(member);
        }
        if (news == MemberNews.Left)
        {
            ChangeMemberByDoKick(uid, member.GetInt("remainPosition"));
            return;
        }
        var record = news == MemberNews.Changed ? EditMembers(members => ChangeMember(members, member)) : [];
        UIMgr.instance.OnEvent("StrongestUnionMemberUI", "UpdateRequest", record);
    }

    private void TakeMembership(JsonTree record)
    {
        var isNew = gid != record.GetString("gid");
        if (isNew && isJoinUnion)
            RemoveGroupData();
        Store.SetString("group.gid", record.GetString("gid"), fireEvent: false);
        Store.SetInt("group.status", record.GetInt("status"), fireEvent: false);
        if (record.ContainsKey("group_title_id"))
            Store.SetInt("group.group_title_id", record.GetInt("group_title_id"), fireEvent: false);
        // Being accepted or merged comes without a reply that would tell the rest.
        if (isNew)
            GetMyUnionInfo(AddGroupData);
    }

    private void OnCaughtUp(XEvent e)
    {
        if (e.ps.GetSubJsonTree("group") is { } record && record.GetString("gid") != "")
            TakeMembership(record);
        else if (isJoinUnion)
            RemoveGroupData();
    }

    private static void ChangeMember(List<JsonTree> members, JsonTree changed)
    {
        // A new officer takes the kept seat that would end first, when there is no other.
        var officers = members.FindAll(static member => member.GetInt("status") == UnionRank.R4);
        if (changed.GetInt("status") == UnionRank.R4
            && officers.Count >= ConfigManager.GetConfig("union")?.GetInt("member.8")
            && !officers.Exists(member => member.GetString("uid") == changed.GetString("uid"))
            && officers.Where(static member => member.GetInt("remain_time") != 0)
                .MinBy(static member => member.GetInt("remain_time"))
                is { } kept)
            members.Remove(kept);
        members.FindLast(member => member.GetString("uid") == changed.GetString("uid"))?.Merge(changed);
    }

    private void OnRedView(XEvent e)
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
