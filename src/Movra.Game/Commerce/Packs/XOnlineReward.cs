using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>Shows the next reward for the time that the player has been online. Hidden if there is none.</summary>
public class XOnlineReward : XUIBehaviour
{
    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>Requests the reward from the server. The reply is ignored if the screen has closed.</summary>
    public void UpdateOnlineReward(XUI screen) => Update(screen, isClaiming: false);

    /// <param name="isClaiming">Whether to claim the reward, if the reply says that it is still ready. The rewards
    /// start again each day, so another one may be next.</param>
    private void Update(XUI screen, bool isClaiming) =>
        Player.GetZubActivityController().ViewAccumulateReward(new XUIEventCallback(screen, view =>
        {
            var (stage, left) = (view.GetString("online_reward.id"), view.GetInt("online_reward.last_time", -1));
            var entry = view.GetSubJsonTree("online_reward.list." + stage);
            var hasReward = left != -1 && entry is not null && (entry.GetInt("get") != 0 || left != 0);
            var wait = entry?.GetInt("get") == 1 ? 0 : left;
            Object.SetActive(hasReward);
            if (hasReward)
                UpdateOnlineList(screen, GetReward(stage), wait);
            if (isClaiming && hasReward && wait < 1)
                Player.GetZubActivityController().TakeRewards(ZubActivityController.OnlineReward, _ =>
                {
                    UIMgr.instance.PlaySound("sound/click_finish", "Voice_Sound2");
                    UpdateOnlineReward(screen);
                });
            Player.FireEvent("update_recharge_red", JsonTree.Empty);
        }));

    /// <summary>Returns the reward with the given id. During a festival, another reward may replace it.</summary>
    private static JsonTree? GetReward(string stage)
    {
        var theme = Player.GetPropController().GetSubJsonTree("themeActivity") ?? JsonTree.Empty;
        return (SecondsUntil(theme.GetInt("reward_time")) > 0
            ? theme.GetSubJsonTree($"reward_online.task.{stage}.reward")
            : null)
            ?? Row("d_reward_online", stage).GetSubJsonTree("reward");
    }

    private void UpdateOnlineList(XUI screen, JsonTree? reward, int wait)
    {
        xWidget<XList>("rewards").Fill(
            GetCounts(reward), static (box, item) => box.Need<XZubViewBox>().SetItem(item.Id, item.Count));
        ShowReady(wait < 1);
        if (wait > 0)
            Object.CountDown("label_countdown", wait, () => ShowReady(true));
        Object.OnTap("TakeBtn", () => Update(screen, isClaiming: true));
    }

    private void ShowReady(bool isReady)
    {
        Object.SetActive("TakeBtn", isReady);
        Object.SetActive("label_countdown", !isReady);
    }
}
