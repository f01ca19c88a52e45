namespace Movra.Game;

// Replaces the leader: by a vote of the members, or for diamonds if he has been away for a long time.
public partial class ZubUnionController
{
    /// <summary>
    /// Pays diamonds to make the player the leader in place of a leader who has been away for a long time.
    /// </summary>
    /// <param name="cb">Called with the result code and the reply, whether the request succeeds or fails.</param>
    public void LeaderManager(Action<string, JsonTree>? cb) =>
        RequestWithResultCode("GroupAction.leaderManager", [], (code, reply) =>
    {
        ShowMessage(code == "ok" ? "msg_fete_chef" : code, withIcon: code == "ok");
        cb?.Invoke(code, reply);
    });

    public void ImpeachActionView(XUIEventCallback? cb) =>
        Request("ImpeachAction.view", [], ToCallback(cb), reply => Store.SetSubJsonTree("impeachView", reply));

    public void ImpeachActionPublish(XUIEventCallback? cb) => Request("ImpeachAction.publish", [], ToCallback(cb));

    public void ImpeachActionVote(bool isAgree, XUIEventCallback? cb) =>
        Request("ImpeachAction.vote", JsonTree.Create("type", isAgree ? 1 : 2), ToCallback(cb));

    private static UIEventCallback? ToCallback(XUIEventCallback? cb) => cb is null ? null : cb.Callback;
}
