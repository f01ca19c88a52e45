namespace Movra.Game;

// Two alliances become one. "gid" is always the other side.
public partial class ZubUnionController
{
    public void SetUnionMergeState(int open, XUIEventCallback? cb) =>
        Send("GroupAction.setMerge", JsonTree.Create("open", open), Of(cb), _ =>
        {
            Store.SetInt("group.merge_open", open, fireEvent: false);
            Tell("Maincity_1_33");
        });

    public void RequestMergeUnionViewInfo(string gid, XUIEventCallback? cb) =>
        Send("GroupAction.applyMergeView", JsonTree.Create("gid", gid), Of(cb));

    /// <param name="handler">Hears of every outcome, with its code.</param>
    public void RequestMergeUnionViewInfo(string gid, Action<string, JsonTree> handler) =>
        Try("GroupAction.applyMergeView", JsonTree.Create("gid", gid), handler, showLoading: false);

    /// <param name="new_gid">The alliance whose name and tag stay.</param>
    public void RequestMergeUnion(string gid, string leader_uidk, string new_gid, XUIEventCallback? cb) => Send(
        "GroupAction.applyMerge", JsonTree.Create("gid", gid, "leader_uidk", leader_uidk, "new_gid", new_gid), Of(cb),
        static _ => Tell("mail_function_248"));

    public void CancleMergeUnion(string gid, XUIEventCallback? cb) =>
        Send("GroupAction.cancelMerge", JsonTree.Create("gid", gid), Of(cb), static _ => Tell("msg_cancel_05"));

    public void RefuseMergeUnion(string gid, XUIEventCallback? cb) =>
        Send("GroupAction.refuseMerge", JsonTree.Create("gid", gid), Of(cb), static _ => Tell("mail_title_combine_05"));

    /// <summary>Leader and identity aren't sent: the applicant's choice holds.</summary>
    public void AgreeMergeUnion(string gid, string new_cu_uidk, string new_union_gid, XUIEventCallback? cb) =>
        Send("GroupAction.agreeMerger", JsonTree.Create("gid", gid), Of(cb), static _ => Tell("msg_combination_P"));
}
