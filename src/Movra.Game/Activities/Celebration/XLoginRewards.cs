namespace Movra.Game;

/// <summary>
/// Shows the three rewards for login days: a button for each reward, and the contents of the selected reward.
/// </summary>
public sealed class XLoginRewards : Component
{
    private const float LastDay = 30;
    private const int Claimable = 1, Claimed = 2;

    private static readonly string[] s_buttons = ["login_7", "login_14", "login_30"];

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <param name="screen">The screen to close when a reward is claimed, or when the player goes to the VIP
    /// screen.</param>
    /// <param name="prefersClaimable">If true, selects the first claimable reward, or the first reward if none is
    /// claimable. If false, selects the first unclaimed reward, or the last reward if all are claimed.</param>
    public void Show(XUI screen, bool prefersClaimable)
    {
        Object.GetWidget<ProgressBar>("slider").Value = Store.GetInt("login_days") / LastDay;
        Object.SetText("login_desc",
            Localization.NameValue(Localization.Get("TOTALLOGIN_tips2"), Store.GetInt("login_days")));
        foreach (var (i, name) in s_buttons.Index())
        {
            Object.OnTap(name, () => SelectReward(i + 1, screen));
            Object.Need(name).SetGuidePoint(GetState(i + 1) == Claimable);
        }
        var candidates = Enumerable.Range(1, s_buttons.Length)
            .Where(index => prefersClaimable ? GetState(index) == Claimable : GetState(index) != Claimed);
        SelectReward(candidates.FirstOrDefault(prefersClaimable ? 1 : s_buttons.Length), screen);
    }

    private static JsonTree GetRewardRow(int index) => ConfigManager.Row("payment_login", $"{index}");

    private static int GetState(int index) => Store.GetInt($"login_days_fn.{index}") is not 0 and var state ? state
        : Store.GetInt("login_days") >= GetRewardRow(index).GetInt("condition_day")
            || Store.GetInt("user_info.vip_lv") >= GetRewardRow(index).GetInt("condition_vip") ? Claimable : 0;

    private void SelectReward(int index, XUI screen)
    {
        var row = GetRewardRow(index);
        var state = GetState(index);
        var (day, vip, hero) = (row.GetInt("condition_day"), row.GetInt("condition_vip"), row.GetString("giving_hero"));
        foreach (var (i, name) in s_buttons.Index())
            Object.SetActive(name + "/Select", i + 1 == index);
        Object.SetText("login_text", Localization.Format("login_reward_day", day));
        Object.SetText("vip_tip", Localization.Format("YD_tips9", vip));
        Object.ShowGoods("Down/list", row.GroupedGoods());
        Object.SetActive("modelPreviewer", hero.Length > 0);
        if (hero.Length > 0)
            Object.GetWidget<XModelPreviewer>("modelPreviewer")
                .PreviewModel(ConfigManager.Row("hero", hero).GetString("res_path"), 1, "");
        if (state == Claimed)
        {
            Object.ShowDisabledButton(Localization.Get("word_aReceive"), "btn");
        }
        else if (state == Claimable)
        {
            Object.ShowClaimButton(() =>
                GlobalManager.main_actor!.GetZubItemController().GetLoginInsReward($"{index}", screen.CloseUI), "btn");
        }
        else
        {
            Object.ShowActionButton("btn", "btn_lanse", Localization.Get("word_receive"), () =>
                UIMgr.instance.ShowMessageBox(
                Localization.Format("YD_tips6", day - Store.GetInt("login_days"), vip), MessageBoxMode.CUSTOM_CLOSE,
                [Localization.Get("word_upgradeImm")], _ =>
                {
                    screen.CloseUI();
                    UIVIP.Show();
                }));
        }
    }
}
