namespace Movra.Game;

// The theme activity: its lists of tasks and its shops.
public partial class ZubActivityController
{
    private const string ThemePath = "themeActivity", ThemeDataPath = ThemePath + ".theme_data.",
        ThemeNode = "themeActivities.";

    public void UpdateThemeActivitiesView(XUIEventCallback? cb) =>
        Send("FeedAction.themeActivity", new JsonTree(), ToCallback(cb), reply =>
        {
            SetStored(ThemePath, reply);
            // Also updates the badges of the dice games. This request is sent at the start of each day, which brings
            // new free throws.
            CheckCelebrationParkLoginRedPoint();
            Object.Need<DiceController>().CheckLoginDiceRedPoint();
        });

    public void GetThemeActivitiesRewards(string type, string index, XUIEventCallback? cb) =>
        Claim("FeedAction.getThemeReward", JsonTree.Create("type", type, "index", index), ToCallback(cb),
            _ => Store.SetInt($"{ThemeDataPath}{type}.task.{index}.fn", Claimed));

    /// <param name="consumeNum">The price of a single item in the shop's tokens; 0 if the item isn't paid with
    /// tokens.</param>
    public void BuyThemeStoreItem(string type, string index, XUIEventCallback? cb, int consumeNum, int buyNum) =>
        Claim("FeedAction.themeShopping", JsonTree.Create("type", type, "index", index, "num", buyNum), ToCallback(cb),
            _ =>
        {
            var rowPath = $"{ThemeDataPath}{type}.task.{index}.";
            var balancePath = type == ThemeType.TokenStore
                ? ThemePath + ".theme_item_num"
                : $"{ThemeDataPath}{type}.consume_item_num";
            Store.SetInt(rowPath + "buy_num",
                Math.Min(Store.GetInt(rowPath + "limit"), Store.GetInt(rowPath + "buy_num") + buyNum));
            if (consumeNum > 0)
                Store.SetInt(balancePath, Math.Max(0, Store.GetInt(balancePath) - buyNum * consumeNum));
        });

    public void BuyFestivalSpecialsItem(string type, string index, XUIEventCallback? cb, int buyNum) =>
        BuyThemeStoreItem(type, index, cb, 0, buyNum);

    /// <summary>Adds to the progress of a theme task, if a theme activity with this task is running.</summary>
    public void UpdateThemeActivityProgress(string taskId, int deltaNum)
    {
        var theme = GetStored(ThemePath);
        if (theme.GetString("theme_id").Length > 0 && Now >= theme.GetInt("start_time")
            && Now < theme.GetInt("end_time")
            && Store.GetSubJsonTree(ThemeDataPath + taskId) is { } task)
            Store.SetInt($"{ThemeDataPath}{taskId}.num", Math.Max(0, task.GetInt("num") + deltaNum));
    }

    public bool GetThemeActivitiesRedPoint(string taskId) => Now < Store.GetInt(ThemePath + ".reward_time")
        && GetStored($"{ThemeDataPath}{taskId}.task").SubTrees()
            .Any(task => task.Row.GetInt("fn") != Claimed
                && Store.GetInt($"{ThemeDataPath}{taskId}.num") >= task.Row.GetInt("condition"));

    public void CheckThemeActivitiesRedPoint()
    {
        foreach (var type in GetStored(ThemePath + ".theme_data").GetKeys())
        {
            if (type == ThemeType.Pairs)
                RedPoints.SetHandleState(ThemeNode + type, PlayerPrefsManager.GetInt(ThemeNode + type) == 0);
            else if (type == ThemeType.Jigsaw)
                CheckPuzzleRedPoint();
            else if (type is not (ThemeType.TokenStore or ThemeType.Specials or ThemeType.SpecialEvents
                or ThemeType.ParkStore or ThemeType.Park or ThemeType.LuckyDice))
                RedPoints.SetHandleState(ThemeNode + type, GetThemeActivitiesRedPoint(type));
        }
    }

    private void WatchThemes()
    {
        Watch(ThemePath, CheckThemeActivitiesRedPoint);
        DayBegan += () => UpdateThemeActivitiesView(null);
    }
}
