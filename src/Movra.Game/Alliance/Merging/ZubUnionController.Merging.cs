namespace Movra.Game;

// Mergers of two alliances. The parameter "gid" is always the id of the other alliance.
public partial class ZubUnionController
{
    public void SetUnionMergeState(int open, XUIEventCallback? cb) =>
        Request("GroupAction.setMerge", JsonTree.Create("open", open), ToCallback(cb), _ =>
        {
            Store.SetInt("group.merge_open", open, fireEvent: false);
            ShowMessage("Maincity_1_33");
        });

    public void RequestMergeUnionViewInfo(string gid, XUIEventCallback? cb) =>
        Request("GroupAction.applyMergeView", JsonTree.Create("gid", gid), ToCallback(cb));

    /// <param name="handler">Called with the result code and the reply, whether the request succeeds or fails.</param>
    public void RequestMergeUnionViewInfo(string gid, Action<string, JsonTree> handler) =>
        RequestWithResultCode("GroupAction.applyMergeView", JsonTree.Create("gid", gid), handler, showLoading: false);

    /// <param name="new_gid">The alliance whose name and tag are kept.</param>
    public void RequestMergeUnion(string gid, string leader_uidk, string new_gid, XUIEventCallback? cb) => Request(
        "GroupAction.applyMerge", JsonTree.Create("gid", gid, "leader_uidk", leader_uidk, "new_gid", new_gid),
        ToCallback(cb),
        static _ => ShowMessage("mail_function_248"));

    public void CancleMergeUnion(string gid, XUIEventCallback? cb) =>
        Request("GroupAction.cancelMerge", JsonTree.Create("gid", gid), ToCallback(cb), static _ =>
            ShowMessage("msg_cancel_05"));

    public void RefuseMergeUnion(string gid, XUIEventCallback? cb) =>
        Request("GroupAction.refuseMerge", JsonTree.Create("gid", gid), ToCallback(cb), static _ =>
            ShowMessage("mail_title_combine_05"));

    /// <summary>
    /// Accepts a merger. The leader and the name aren't sent, because the applicant's choice applies.
    /// </summary>
    public void AgreeMergeUnion(string gid, string new_cu_uidk, string new_union_gid, XUIEventCallback? cb) =>
        Request("GroupAction.agreeMerger", JsonTree.Create("gid", gid), ToCallback(cb), static _ =>
            ShowMessage("msg_combination_P"));
}
