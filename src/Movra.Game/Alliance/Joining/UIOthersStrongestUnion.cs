namespace Movra.Game;

/// <summary>Shows an alliance other than the player's own.</summary>
public class UIOthersStrongestUnion : XUnionUI
{
    public const string Screen = "OthersStrongestUnionUI";

    private string gid = "";
    private JsonTree mData = [];

    /// <param name="needGroupData">Whether to load the alliance's record before the screen opens.</param>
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
        Poll(() => Union.GetJoinUnionListSearchInfo(gid, WhileOpen(UpdateIfChanged), UnlessSwitched(CloseAsDissolved)));
    }

    /// <param name="unionData">The alliance's record; null to request it from the server.</param>
    [Callable]
    public void UpdataUnionInfo(JsonTree? unionData)
    {
        if (unionData is null)
            Union.GetJoinUnionListSearchInfo(
                gid, WhileOpen(reply => Draw(reply.GetSubJsonTree("group") ?? [])), UnlessSwitched(CloseIfEmpty));
        else
            Draw(unionData);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() => Draw(mData), "group.gid");
        OnTap("JoinBtn", () => Union.JoinUnion(gid, _ =>
        {
            ShowMessage(Union.JoinMessageKey);
            Close(UIStrongestUnionList.Screen);
            CloseUI();
        }));
        OnTap("RefreshBtn", () => ToggleTranslation(xLabel("desc"), mData.GetString("outer_message")));
        OnTap("UnionForeignMessageBtn", () => UIStrongestUnionDiplomaticMessage.Show(gid));
        OnTap("UnionMemberBtn", () => UIStrongestUnionMember.Show(UIStrongestUnionMember.WriteMail, gid));
        OnTap("UnionRequestBtn", () => UIStrongestUnionPowerRank.Show(xLabel("UnionName").Text, gid));
        OnTap("SendBtn", () => WriteMailTo(mData.GetString("cu_name"), mData.GetString("cuid")));
        OnTap("ApplyBtn", ProposeMerger);
        OnTap("btnMerge", ProposeMerger);
    }

    /// <summary>
    /// Wraps an action that closes the screen, so that a late refusal doesn't close it after it has switched to another
    /// alliance.
    /// </summary>
    private Action UnlessSwitched(Action close)
    {
        var requestedGid = gid;
        return () =>
        {
            if (this != null && IsActive() && gid == requestedGid)
                close();
        };
    }

    /// <summary>
    /// Redraws the alliance only if its record has changed, so that a translated notice stays visible.
    /// </summary>
    private void UpdateIfChanged(JsonTree reply)
    {
        if (reply.GetSubJsonTree("group") is { } union && union.ToString() != mData.ToString())
            Draw(union);
    }

    /// <summary>Closes the screen if it has no record to show.</summary>
    private void CloseIfEmpty()
    {
        if (mData.IsEmpty)
            CloseUI();
    }

    /// <summary>
    /// Closes this screen and the screens opened from it, because the alliance has been dissolved. The player has
    /// already seen a message about it.
    /// </summary>
    private void CloseAsDissolved()
    {
        Close(UIStrongestUnionMember.Screen, "StrongestUnionPowerRankUI", "StrongestUnionDiplomaticMessageUI");
        CloseUI();
    }

    private void ProposeMerger() =>
        Union.RequestMergeUnionViewInfo(gid, new XUIEventCallback(this, view => UIUnionMergeApply.Show(view, mData)));

    private void Draw(JsonTree union)
    {
        mData = union;
        var (needsApproval, isInPlayersKingdom) =
            (union.GetString("wait") == "1", union.GetInt("s_id") == World.GetHomeKid());
        var canMerge = GlobalManager.IS_NEW_MAP && ZubUnionController.OPEN_UNION_MERGE;
        var urgesMerger = canMerge && union.GetInt("merge_open_tips") == 1;
        SetHeader(union);
        SetActive("MidInfo", !union.IsEmpty);
        SetNotice("desc", UnionTexts.Escaped(union, "outer_message"));
        SetJoinButton(Object, needsApproval);
        SetActive("JoinBtn", !Union.isJoinUnion && isInPlayersKingdom);
        SetActive("checkLbl", !union.IsEmpty && (Union.isJoinUnion || isInPlayersKingdom));
        SetText("checkLbl", needsApproval ? $"[C83B3B]{Text("clan_function_65")}[-]" : Text("clan_function_64"));
        SetActive("btnMerge", canMerge && union.GetInt("merge_open") == 1);
        SetActive("ContainerJoin", !urgesMerger);
        SetActive("ContainerMerge", urgesMerger);
        SetText("mergeDes", UnionTexts.Format("combine_chef_quit", union.GetInt("member")));
    }
}
