/*
 * Shows the player's kingdom activities and claims a single reward, both through
 * KingdomActivities.
 */
namespace Movra.Server;

internal sealed partial class FeedAction
{
    public void kingdomActivity() => Reply.Merge(KingdomActivities.View(Player));

    public void getKingdomReward() => KingdomActivities.Claim(RewardedPlayer, Form.Id("activityId"), Form.Id("index"));
}
