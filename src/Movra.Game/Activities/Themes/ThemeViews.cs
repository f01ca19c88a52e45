namespace Movra.Game;

/// <summary>What the theme activity's screen shares with its games.</summary>
internal static class ThemeViews
{
    public static JsonTree Theme =>
        GlobalManager.main_actor!.GetPropController().GetSubJsonTree("themeActivity") ?? JsonTree.Empty;

    /// <summary>Nothing can be earned any more, but what was earned can be taken.</summary>
    public static bool IsRewardStage => TimeMgr.instance.GetTimeStamp() >= Theme.GetInt("end_time");

    /// <summary>Counts down to the end of the tasks, and then to the end of the rewards.</summary>
    /// <param name="tasksEnded">Runs between the two.</param>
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

    /// <param name="over">Runs at once when the time is past.</param>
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

    public static void Play(string sound) => UIMgr.instance.PlaySound("sound/" + sound, OtherManager.Voice_Sound);

    /// <summary>Lets the player confirm a price in diamonds.</summary>
    public static void Spend(int diamonds, ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc paid) =>
        GlobalManager.main_actor!.Need<ZubShopController>().UseDiamond(diamonds, paid, null, purpose, true, true);

    /// <summary>The boxes of what a reply's changes add.</summary>
    public static void ShowGains(this SceneObject scope, string list, List<JsonTree> syncItem) =>
        scope.ShowGoods(list, JsonTree.ToID_CountArray(ZubItemController.Gains(syncItem)));
}
