namespace Movra.Game;

/// <summary>The three rewards for login days: a button for each, and the contents of the selected one.</summary>
public sealed class XLoginRewards : Component
{
    private const float LastDay = 30;
    private const int Claimable = 1, Claimed = 2;

    private static readonly string[] s_buttons = ["login_7", "login_14", "login_30"];

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <param name="screen">The screen to close when a reward is claimed, or when the player leaves to raise his VIP
    /// level.</param>
    /// <param name="prefersClaimable">Whether to select the first claimable reward, or the first of all if none is
    /// claimable. Otherwise selects the first unclaimed reward, or the last of all.</param>
    public void Show(XUI screen, bool prefersClaimable)
    {
        Object.GetWidget<ProgressBar>("slider").Value = Store.GetInt("login_days") / LastDay;
        Object.SetText("login_desc",
            Localization.NameValue(Localization.Get("TOTALLOGIN_tips2"), Store.GetInt("login_days")));
        foreach (var (i, name) in s_buttons.Index())
        {
            Object.OnTap(name, () => UpdateDown(i + 1, screen));
            Object.Need(name).SetGuidePoint(StateOf(i + 1) == Claimable);
        }
        var candidates = Enumerable.Range(1, s_buttons.Length)
            .Where(index => prefersClaimable ? StateOf(index) == Claimable : StateOf(index) != Claimed);
        UpdateDown(candidates.FirstOrDefault(prefersClaimable ? 1 : s_buttons.Length), screen);
    }

    private static JsonTree RewardOf(int index) => ConfigManager.Row("payment_login", $"{index}");

    private static int StateOf(int index) => Store.GetInt($"login_days_fn.{index}") is not 0 and var state ? state
        : Store.GetInt("login_days") >= RewardOf(index).GetInt("condition_day")
            || Store.GetInt("user_info.vip_lv") >= RewardOf(index).GetInt("condition_vip") ? Claimable : 0;

    private void UpdateDown(int index, XUI screen)
    {
        var row = RewardOf(index);
        var state = StateOf(index);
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
