/*
 * Opens the screen ShowLotteryHeroUI with its arguments packed into one tree; Show only forwards
 * to ShowInQueue, so both entry points behave the same.
 */
namespace Movra.Game;

/// <summary>Presents a hero whom the player has just won.</summary>
public class UIShowLotteryHero : XUI
{
    public static void Show(JsonTree rewardCfg, bool isStone, StdCallbackFunc? cb, bool isUseStone) =>
        ShowInQueue(rewardCfg, isStone, cb, isUseStone);

    public static void ShowInQueue(JsonTree rewardCfg, bool isStone, StdCallbackFunc? cb, bool isUseStone) =>
        UIMgr.instance.ShowUI(
            "ShowLotteryHeroUI", JsonTree.Create("rewardCfg", rewardCfg, "isStone", isStone, "cb", cb, "isUseStone", isUseStone));
}
