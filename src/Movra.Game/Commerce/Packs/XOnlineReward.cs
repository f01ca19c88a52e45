using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>Shows the next reward for the time that the player has been online. Hidden if there is none.</summary>
public class XOnlineReward : XUIBehaviour
{
    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>Requests the reward from the server. The reply is ignored if the screen has closed.</summary>
    public void UpdateOnlineReward(XUI screen) => RequestReward(screen, isClaiming: false);

    /// <param name="isClaiming">Whether to claim the reward if the reply says that it is ready. It may no longer be,
    /// because the rewards start again each day.</param>
    private void RequestReward(XUI screen, bool isClaiming) =>
        Player.GetZubActivityController().ViewAccumulateReward(new XUIEventCallback(screen, reply =>
        {
            var (rewardId, secondsLeft) =
                (reply.GetString("online_reward.id"), reply.GetInt("online_reward.last_time", -1));
            var entry = reply.GetSubJsonTree("online_reward.list." + rewardId);
            var hasReward = secondsLeft != -1 && entry is not null && (entry.GetInt("get") != 0 || secondsLeft != 0);
            var secondsToWait = entry?.GetInt("get") == 1 ? 0 : secondsLeft;
            Object.SetActive(hasReward);
            if (hasReward)
                ShowReward(screen, GetReward(rewardId), secondsToWait);
            if (isClaiming && hasReward && secondsToWait < 1)
                Player.GetZubActivityController().TakeRewards(ZubActivityController.OnlineReward, _ =>
                {
                    UIMgr.instance.PlaySound("sound/click_finish", "Voice_Sound2");
                    UpdateOnlineReward(screen);
                });
            Player.FireEvent("update_recharge_red", JsonTree.Empty);
        }));

    /// <summary>Returns the reward with the given id. During a festival, another reward may replace it.</summary>
    private static JsonTree? GetReward(string rewardId)
    {
        var theme = Player.GetPropController().GetSubJsonTree("themeActivity") ?? JsonTree.Empty;
        return (SecondsUntil(theme.GetInt("reward_time")) > 0
            ? theme.GetSubJsonTree($"reward_online.task.{rewardId}.reward")
            : null)
            ?? Row("d_reward_online", rewardId).GetSubJsonTree("reward");
    }

    private void ShowReward(XUI screen, JsonTree? reward, int secondsToWait)
    {
        xWidget<XList>("rewards").Fill(
            GetCounts(reward), static (box, item) => box.Need<XZubViewBox>().SetItem(item.Id, item.Count));
        ShowReady(secondsToWait < 1);
        if (secondsToWait > 0)
            Object.CountDown("label_countdown", secondsToWait, () => ShowReady(true));
        Object.OnTap("TakeBtn", () => RequestReward(screen, isClaiming: true));
    }

    private void ShowReady(bool isReady)
    {
        Object.SetActive("TakeBtn", isReady);
        Object.SetActive("label_countdown", !isReady);
    }
}
