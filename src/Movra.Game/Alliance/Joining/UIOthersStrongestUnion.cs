namespace Movra.Game;

/// <summary>An alliance other than the player's own.</summary>
public class UIOthersStrongestUnion : XUnionUI
{
    public const string Screen = "OthersStrongestUnionUI";

    private string gid = "";
    private JsonTree mData = [];

    /// <param name="needGroupData">Opens only once the record has come.</param>
    public static void Show(string gid, bool joinUnion, bool needGroupData)
    {
        if (gid == Union.gid)
            UIStrongestUnion.Show();
        else if (needGroupData)
            Union.GetJoinUnionListSearchInfo(gid, reply =>
                Open(Screen, "gid", gid, "joinUnion", joinUnion, "group", reply.GetSubJsonTree("group")));
        else
            Open(Screen, "gid", gid, "joinUnion", joinUnion);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        gid = e.ps.GetString("gid");
        Draw([]);
        UpdataUnionInfo(e.ps.GetSubJsonTree("group"));
        Poll(() => Union.GetJoinUnionListSearchInfo(gid, WhileOpen(Follow), WhileShown(CloseAsGone)));
    }

    /// <param name="unionData">Null has it fetched anew.</param>
    [Callable]
    public void UpdataUnionInfo(JsonTree? unionData)
    {
        if (unionData is null)
            Union.GetJoinUnionListSearchInfo(
                gid, WhileOpen(reply => Draw(reply.GetSubJsonTree("group") ?? [])), WhileShown(CloseIfEmpty));
        else
            Draw(unionData);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() => Draw(mData), "group.gid");
        OnTap("JoinBtn", () => Union.JoinUnion(gid, _ =>
        {
            ShowMessage(Union.JoinNotice);
            Close(UIStrongestUnionList.Screen);
            CloseUI();
        }));
        OnTap("RefreshBtn", () => ToggleTranslation(xLabel("desc"), mData.GetString("outer_message")));
        OnTap("UnionForeignMessageBtn", () => UIStrongestUnionDiplomaticMessage.Show(gid));
        OnTap("UnionMemberBtn", () => UIStrongestUnionMember.Show(UIStrongestUnionMember.Send, gid));
        OnTap("UnionRequestBtn", () => UIStrongestUnionPowerRank.Show(xLabel("UnionName").Text, gid));
        OnTap("SendBtn", () => WriteTo(mData.GetString("cu_name"), mData.GetString("cuid")));
        OnTap("ApplyBtn", ProposeMerger);
        OnTap("btnMerge", ProposeMerger);
    }

    /// <summary>A refusal that comes late is no matter of the alliance that is shown by then.</summary>
    private Action WhileShown(Action close)
    {
        var asked = gid;
        return () =>
        {
            if (this != null && IsActive() && gid == asked)
                close();
        };
    }

    /// <summary>What the player has had translated stays so, unless the alliance has changed.</summary>
    private void Follow(JsonTree reply)
    {
        if (reply.GetSubJsonTree("group") is { } union && union.ToString() != mData.ToString())
            Draw(union);
    }

    /// <summary>
    /// Without a record there is nothing to see or do; another tap on the alliance asks for it again.
    /// </summary>
    private void CloseIfEmpty()
    {
        if (mData.IsEmpty)
            CloseUI();
    }

    /// <summary>The alliance has been dissolved, which the player has just been told.</summary>
    private void CloseAsGone()
    {
        Close(UIStrongestUnionMember.Screen, "StrongestUnionPowerRankUI", "StrongestUnionDiplomaticMessageUI");
        CloseUI();
    }

    private void ProposeMerger() =>
        Union.RequestMergeUnionViewInfo(gid, new XUIEventCallback(this, view => UIUnionMergeApply.Show(view, mData)));

    private void Draw(JsonTree union)
    {
        mData = union;
        var (waits, isAtHome) = (union.GetString("wait") == "1", union.GetInt("s_id") == Store.GetInt("lord.k"));
        var merges = GlobalManager.IS_NEW_MAP && ZubUnionController.OPEN_UNION_MERGE;
        var urgesMerger = merges && union.GetInt("merge_open_tips") == 1;
        SetHeader(union);
        SetActive("MidInfo", !union.IsEmpty);
        SetNotice("desc", UnionTexts.Escaped(union, "outer_message"));
        SetJoinLook(Object, waits);
        SetActive("JoinBtn", !Union.isJoinUnion && isAtHome);
        SetActive("checkLbl", !union.IsEmpty && (Union.isJoinUnion || isAtHome));
        SetText("checkLbl", waits ? $"[C83B3B]{Text("clan_function_65")}[-]" : Text("clan_function_64"));
        SetActive("btnMerge", merges && union.GetInt("merge_open") == 1);
        SetActive("ContainerJoin", !urgesMerger);
        SetActive("ContainerMerge", urgesMerger);
        SetText("mergeDes", UnionTexts.Format("combine_chef_quit", union.GetInt("member")));
    }
}
