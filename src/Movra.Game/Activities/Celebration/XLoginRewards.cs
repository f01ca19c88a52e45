namespace Movra.Game;

/// <summary>The three rewards for days of login, one of which is shown with what it holds.</summary>
public sealed class XLoginRewards : Component
{
    private const float LastDay = 30;
    private const int Due = 1, Taken = 2;

    private static readonly string[] s_buttons = ["login_7", "login_14", "login_30"];

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <param name="screen">Is closed when a reward is taken, or when the player goes to raise his VIP level.</param>
    /// <param name="wantsDue">Begins with one that can be taken, else the first of all. Off for the next one that the
    /// player hasn't taken, else the last.</param>
    public void Show(XUI screen, bool wantsDue)
    {
        Object.GetWidget<ProgressBar>("slider").Value = Store.GetInt("login_days") / LastDay;
        Object.SetText("login_desc",
            Localization.NameValue(Localization.Get("TOTALLOGIN_tips2"), Store.GetInt("login_days")));
        foreach (var (i, name) in s_buttons.Index())
        {
            Object.OnTap(name, () => UpdateDown(i + 1, screen));
            Object.Need(name).SetGuidePoint(StateOf(i + 1) == Due);
        }
        var wanted = Enumerable.Range(1, s_buttons.Length)
            .Where(index => wantsDue ? StateOf(index) == Due : StateOf(index) != Taken);
        UpdateDown(wanted.FirstOrDefault(wantsDue ? 1 : s_buttons.Length), screen);
    }

    private static JsonTree RewardOf(int index) => ConfigManager.Row("payment_login", $"{index}");

    private static int StateOf(int index) => Store.GetInt($"login_days_fn.{index}") is not 0 and var state ? state
        : Store.GetInt("login_days") >= RewardOf(index).GetInt("condition_day")
            || Store.GetInt("user_info.vip_lv") >= RewardOf(index).GetInt("condition_vip") ? Due : 0;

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
        if (state == Taken)
        {
            Object.ShowDisabledButton(Localization.Get("word_aReceive"), "btn");
        }
        else if (state == Due)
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
