namespace Movra.Game;

/// <summary>Helpers that the theme activity's screen shares with its games.</summary>
internal static class ThemeViews
{
    public static JsonTree Theme =>
        GlobalManager.main_actor!.GetPropController().GetSubJsonTree("themeActivity") ?? JsonTree.Empty;

    /// <summary>Whether the tasks are over. Rewards can still be claimed then, but not earned.</summary>
    public static bool IsRewardStage => TimeMgr.instance.GetTimeStamp() >= Theme.GetInt("end_time");

    /// <summary>Shows a countdown to the end of the tasks, and then to the last moment for claiming rewards.</summary>
    /// <param name="tasksEnded">Called when the tasks have ended.</param>
    public static void RunThemeClock(this SceneObject scope, Action over, Action? tasksEnded = null)
    {
        if (IsRewardStage)
        {
            scope.RunClockUntil(Theme.GetInt("reward_time"), over, "activity_tips1");
            return;
        }
        scope.RunClockUntil(Theme.GetInt("end_time"), () =>
        {
            scope.RunThemeClock(over, tasksEnded);
            tasksEnded?.Invoke();
        });
    }

    /// <param name="over">Called when the time has come, or at once if it has already passed.</param>
    public static void RunClockUntil(this SceneObject scope, int time, Action over,
        string caption = "personal_activity_3")
    {
        var seconds = time - TimeMgr.instance.GetTimeStamp();
        scope.RunClock("clock", seconds, () => over(), caption);
        if (seconds < 1)
            over();
    }

    public static void SetThemeIcon(this SceneObject scope, string sprite, string item) =>
        scope.GetWidget<Sprite>(sprite).SetBundleSpriteName(item, "atlases/ThemeAtlas", "COMMONITEM");

    public static void PlaySound(string sound) => UIMgr.instance.PlaySound("sound/" + sound, OtherManager.Voice_Sound);

    /// <summary>Asks the player to confirm a price in diamonds before the action that costs them.</summary>
    public static void ConfirmPrice(int diamonds, ZubShopController.EUseDiamondTipFlag purpose,
        StdCallbackFunc confirmed) =>
        GlobalManager.main_actor!.Need<ZubShopController>().UseDiamond(diamonds, confirmed, null, purpose, true, true);

    /// <summary>Shows a box for each item that the player gains by a reply's changes.</summary>
    public static void ShowGains(this SceneObject scope, string list, List<JsonTree> syncItem) =>
        scope.ShowGoods(list, JsonTree.ToID_CountArray(ZubItemController.GetGains(syncItem)));
}
