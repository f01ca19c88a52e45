namespace Movra.Game;

// Finding, joining, founding and leaving an alliance, and accepting applications.
public partial class ZubUnionController
{
    private const int ByPower = 2;

    /// <summary>
    /// The key of the message to show after a request to join: the player has either joined or only applied.
    /// </summary>
    public string JoinMessageKey => isJoinUnion ? "union_joined" : "guild_tips19";

    public void GetUnionCenterPos(UIEventCallback? cb) => Request(
        "GroupAction.findGroupPOS", [], cb,
        reply => Store.SetSubJsonTree("group.union_center_pos", reply.GetSubJsonTree("pos"), fireEvent: false));

    /// <param name="type">Ignored: the list is always sorted by power.</param>
    public void GetJoinUnionListInfo(int page, int type, UIEventCallback? cb) =>
        Request("GroupAction.groupRanking", JsonTree.Create("page", page, "type", ByPower), cb);

    /// <summary>Requests the record of an alliance.</summary>
    public void GetJoinUnionListSearchInfo(string gid, UIEventCallback? cb) =>
        Request("GroupAction.viewInfo", JsonTree.Create("gid", gid), cb);

    /// <param name="failed">Called if the request is refused, after the player has seen the error message.</param>
    public void GetJoinUnionListSearchInfo(string gid, UIEventCallback cb, Action failed) =>
        RequestWithResultCode("GroupAction.viewInfo", JsonTree.Create("gid", gid), (code, reply) =>
        {
            if (code == "ok")
            {
                cb(reply);
                return;
            }
            ShowMessage(code, withIcon: true);
            failed();
        });

    public void LanguageSearchUnion(string name, string language, int page, UIEventCallback? cb) =>
        Request("GroupAction.searchGroup", JsonTree.Create("lang", language, "name", name, "page", page), cb);

    public void InviteJoinUnion(string fidk, UIEventCallback? cb) =>
        Request("GroupAction.inviteUid", JsonTree.Create("fidk", fidk), cb, static _ =>
            ShowMessage("union_invite_sent"));

    public void JoinUnion(string gid, UIEventCallback? cb) =>
        Request("GroupAction.join", JsonTree.Create("gid", gid), cb, OnJoined);

    /// <param name="cb">Called with the result code and the reply, whether the request succeeds or fails.</param>
    public void JoinUnion(string gid, Action<string, JsonTree> cb) =>
        RequestWithResultCode("GroupAction.join", JsonTree.Create("gid", gid), (code, reply) =>
        {
            if (code == "ok")
                OnJoined(reply);
            else
                ShowMessage(code, withIcon: true);
            cb(code, reply);
        });

    public void CancelJoinUnion(string gid, UIEventCallback? cb) =>
        RequestWithResultCode("GroupAction.cancelJoin", JsonTree.Create("gid", gid), (_, reply) => cb?.Invoke(reply));

    public void CreateUnion(string name, string shortName, string type, string lang, string img, UIEventCallback? cb) =>
        Request(
            "GroupAction.create",
            JsonTree.Create("name", name, "shortName", shortName, "type", type, "img", img, "lang", lang), cb, reply =>
            {
                AddGroupData(reply);
                ImpeachActionView(null);
                UnionGrowthTaskView(null);
            });

    public void QuitUnion(UIEventCallback? cb, int remain_position = 0) => Request(
        "GroupAction.doQuit", remain_position > 0 ? JsonTree.Create("remain_position", remain_position) : [], cb,
        _ => OnLeft());

    public void DissolveUnion(UIEventCallback? cb) => Request("GroupAction.doDismiss", [], cb, _ => OnLeft());

    /// <summary>Requests the players who have applied to join the alliance.</summary>
    public void JoinUnionRequest(UIEventCallback? cb) => Request("GroupAction.viewJoinList", [], cb);

    public void AgreeJoinUnionRequest(IEnumerable<string> uids, UIEventCallback? cb) =>
        RequestWithResultCode("GroupAction.agreeJoin", JsonTree.Create("fid_arr", string.Join(',', uids)),
            (code, reply) =>
        {
            if (code is not ("ok" or "success"))
                ShowMessage(code);
            cb?.Invoke(reply);
        });

    public void RefuseJoinUnionRequest(IEnumerable<string> uids, UIEventCallback? cb) =>
        Request("GroupAction.refuseJoin", JsonTree.Create("fid_arr", string.Join(',', uids)), cb);

    /// <summary>Sets whether joining the alliance needs approval.</summary>
    /// <param name="wait">1 if joining needs approval, 0 if everyone can join at once.</param>
    public void JoinUnionRequestRatify(int wait, UIEventCallback? cb) =>
        Request("GroupAction.setWait", JsonTree.Create("wait", wait), cb,
            _ => Store.SetInt("group.wait", wait, fireEvent: false));

    public void GetJoinUnionRequestRatify(UIEventCallback? cb) => Request("GroupAction.getWait", [], cb);

    public void SetPowerLimit(int num, UIEventCallback? cb) =>
        Request("GroupAction.powerLimitSetting", JsonTree.Create("num", num), cb,
            reply => PowerLimit = reply.GetInt("power_limit"));

    public void SendUnionRecruit(XUIEventCallback? cb) =>
        Request("GroupAction.sendRecruitTip", [], ToCallback(cb), static _ => ShowMessage("msg_ad_published"));

    private void OnLeft()
    {
        RemoveGroupData();
        ReloadMap();
    }

    private void OnJoined(JsonTree reply)
    {
        if (reply.GetInt("pass") == 1)
            UnionGrowthTaskView(null);
        AddGroupData(reply);
    }
}
