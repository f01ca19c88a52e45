namespace Movra.Game;

// Two ways to another leader: a vote, or diamonds when he has long been away.
public partial class ZubUnionController
{
    /// <param name="cb">Hears of every outcome, with its code.</param>
    public void LeaderManager(Action<string, JsonTree>? cb) => Try("GroupAction.leaderManager", [], (error, reply) =>
    {
        Tell(error == "ok" ? "msg_fete_chef" : error, withIcon: error == "ok");
        cb?.Invoke(error, reply);
    });

    public void ImpeachActionView(XUIEventCallback? cb) =>
        Send("ImpeachAction.view", [], Of(cb), reply => Store.SetSubJsonTree("impeachView", reply));

    public void ImpeachActionPublish(XUIEventCallback? cb) => Send("ImpeachAction.publish", [], Of(cb));

    public void ImpeachActionVote(bool isAgree, XUIEventCallback? cb) =>
        Send("ImpeachAction.vote", JsonTree.Create("type", isAgree ? 1 : 2), Of(cb));

    private static UIEventCallback? Of(XUIEventCallback? cb) => cb is null ? null : cb.Callback;
}
