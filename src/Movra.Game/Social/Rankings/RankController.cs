namespace Movra.Game;

/// <summary>Requests the rankings.</summary>
public class RankController : XActorBehaviour
{
    public void GetRankView(string type, int page, int page_num, UIEventCallback? cb) =>
        Request("RankingAction.rankView", JsonTree.Create("page_num", page_num, "type", type, "page", page), cb);

    /// <param name="cb">Called with the first row of each ranking.</param>
    public void GetRankTopView(UIEventCallback? cb) => Request("RankingAction.rankTopView", [], cb);

    /// <summary>Requests the ranking of the personal event.</summary>
    public void PersonRankView(UIEventCallback? cb) => Request("RankingAction.personRankView", [], cb);

    private static void Request(string action, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) => cb?.Invoke(reply));
}
