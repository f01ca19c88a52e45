/*
 * Sends the king's actions and the requests for their screens. The methods pass names and values
 * in turn to RequestKingPower, which makes the form and sends it. Replies go to the callback, with
 * which the screens replace their view and redraw. Views, buffs and pardons name the kingdom in
 * the form; messages, gifts and titles don't.
 */
namespace Movra.Game;

// Requests for the king's powers. The replies aren't stored.
public partial class WorldController
{
    public void GetKingdomTitleView(int k, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomTitleView", cb, "k", k);

    public void GetKingdomRewardView(int k, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomRewardView", cb, "k", k);

    public void GetKingdomMessageView(string k, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.KingdomMessageView", cb, "k", k);

    /// <summary>
    /// For null or empty text nothing is sent and the callback isn't called. UIKingdomNotice trims
    /// the text first, so a message of spaces ends here too.
    /// </summary>
    public void SetKingdomMessage(string? str, UIEventCallback? cb)
    {
        if (!string.IsNullOrEmpty(str))
            RequestKingPower("WorldwarAction.kingdomMessage", cb, "msg", Markup.Strip(str));
    }

    public void GetKingdomEnhanceView(string k, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.KingdomEnhanceView", cb, "k", k);

    public void KingdomEnhance(string k, string id, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomEnhance", cb, "k", k, "id", id);

    public void GiveKingdomReward(string uid, int rewardIdx, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomReward", cb, "uid", uid, "id", rewardIdx);

    public void GiveKingdomTitle(string uid, int titleIdx, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomTitle", cb, "uid", uid, "id", titleIdx);

    /// <summary>
    /// Takes the title's id and no player, since the view lists one holder for each title.
    /// </summary>
    public void CancelKingdomTitle(int id, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomTitleCancel", cb, "id", id);

    /// <summary>Frees all prisoners of the kingdom.</summary>
    public void KingdomPardon(int k, UIEventCallback? cb) =>
        RequestKingPower("WorldwarAction.kingdomPardon", cb, "k", k);

    /// <summary>
    /// The form alternates names and values, so "k", 7, "id", "3" gives two fields; a name without
    /// its value would break the pairs.
    /// </summary>
    private static void RequestKingPower(string action, UIEventCallback? cb, params ReadOnlySpan<object?> form) =>
        Request(action, JsonTree.Create(form), cb);
}
