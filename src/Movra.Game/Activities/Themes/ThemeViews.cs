namespace Movra.Game;

/// <summary>Helpers that the theme activity's screen shares with its games.</summary>
internal static class ThemeViews
{
    public static JsonTree Theme =>
        GlobalManager.main_actor!.GetPropController().GetSubJsonTree("themeActivity") ?? JsonTree.Empty;

    /// <summary>Whether the tasks are over. Rewards can still be claimed then, but not earned.</summary>
    public static bool IsRewardStage => TimeMgr.instance.GetTimeStamp() >= Theme.GetInt("end_time");

    /// <summary>Shows a countdown to the end of the tasks, then one to the last moment for claiming rewards.</summary>
    /// <param name="tasksEnded">Called when the tasks have ended.</param>
    public static void StartThemeCountdown(this SceneObject parent, Action ended, Action? tasksEnded = null)
    {
        if (IsRewardStage)
        {
            parent.StartCountdownUntil(Theme.GetInt("reward_time"), ended, "activity_tips1");
            return;
        }
        parent.StartCountdownUntil(Theme.GetInt("end_time"), () =>
        {
            parent.StartThemeCountdown(ended, tasksEnded);
            tasksEnded?.Invoke();
        });
    }

    /// <param name="ended">Called when the time has come, or at once if it has already passed.</param>
    public static void StartCountdownUntil(this SceneObject parent, int time, Action ended,
        string caption = "personal_activity_3")
    {
        var seconds = time - TimeMgr.instance.GetTimeStamp();
        parent.StartCountdown("clock", seconds, () => ended(), caption);
        if (seconds < 1)
            ended();
    }

    public static void SetThemeIcon(this SceneObject parent, string sprite, string item) =>
        parent.GetWidget<Sprite>(sprite).SetBundleSpriteName(item, "atlases/ThemeAtlas", "COMMONITEM");

    public static void PlaySound(string sound) => UIMgr.instance.PlaySound("sound/" + sound, OtherManager.Voice_Sound);

    /// <summary>Asks the player to confirm a price in diamonds if necessary, then runs the action.</summary>
    public static void ConfirmPrice(int diamonds, ZubShopController.EUseDiamondTipFlag purpose,
        StdCallbackFunc confirmed) =>
        GlobalManager.main_actor!.Need<ZubShopController>().UseDiamond(diamonds, confirmed, null, purpose, true, true);

    /// <summary>Shows the items that the player has gained, according to the item changes in a reply.</summary>
    public static void ShowGains(this SceneObject parent, string list, List<JsonTree> syncItem) =>
        parent.ShowGoods(list, JsonTree.ToID_CountArray(ZubItemController.GetGains(syncItem)));
}
