namespace Movra.Game;

// The king's powers. Nothing of the replies is kept.
public partial class WorldController
{
    public void GetKingdomTitleView(int k, UIEventCallback? cb) =>
        Decree("WorldwarAction.kingdomTitleView", cb, "k", k);

    public void GetKingdomRewardView(int k, UIEventCallback? cb) =>
        Decree("WorldwarAction.kingdomRewardView", cb, "k", k);

    public void GetKingdomMessageView(string k, UIEventCallback? cb) =>
        Decree("WorldwarAction.KingdomMessageView", cb, "k", k);

    public void SetKingdomMessage(string? str, UIEventCallback? cb)
    {
        if (!string.IsNullOrEmpty(str))
            Decree("WorldwarAction.kingdomMessage", cb, "msg", Markup.Strip(str));
    }

    public void GetKingdomEnhanceView(string k, UIEventCallback? cb) =>
        Decree("WorldwarAction.KingdomEnhanceView", cb, "k", k);

    public void KingdomEnhance(string k, string id, UIEventCallback? cb) =>
        Decree("WorldwarAction.kingdomEnhance", cb, "k", k, "id", id);

    public void GiveKingdomReward(string uid, int rewardIdx, UIEventCallback? cb) =>
        Decree("WorldwarAction.kingdomReward", cb, "uid", uid, "id", rewardIdx);

    public void GiveKingdomTitle(string uid, int titleIdx, UIEventCallback? cb) =>
        Decree("WorldwarAction.kingdomTitle", cb, "uid", uid, "id", titleIdx);

    public void CancelKingdomTitle(int id, UIEventCallback? cb) =>
        Decree("WorldwarAction.kingdomTitleCancel", cb, "id", id);

    /// <summary>Frees all prisoners of the kingdom.</summary>
    public void KingdomPardon(int k, UIEventCallback? cb) => Decree("WorldwarAction.kingdomPardon", cb, "k", k);

    private static void Decree(string action, UIEventCallback? cb, params ReadOnlySpan<object?> form) =>
        Request(action, JsonTree.Create(form), cb);
}
