namespace Movra.Game;

// The theme activity: its lists of tasks and its stores.
public partial class ZubActivityController
{
    private const string Theme = "themeActivity", ThemeData = Theme + ".theme_data.", ThemeNode = "themeActivities.";

    public void UpdateThemeActivitiesView(XUIEventCallback? cb) =>
        Send("FeedAction.themeActivity", new JsonTree(), ToCallback(cb), reply =>
        {
            SetStored(Theme, reply);
            // A new day brings new free throws in the dice games.
            CheckCelebrationParkLoginRedPoint();
            Object.Need<DiceController>().CheckLoginDiceRedPoint();
        });

    public void GetThemeActivitiesRewards(string type, string index, XUIEventCallback? cb) =>
        Claim("FeedAction.getThemeReward", JsonTree.Create("type", type, "index", index), ToCallback(cb),
            _ => Store.SetInt($"{ThemeData}{type}.task.{index}.fn", Claimed));

    /// <param name="consumeNum">The price of a single item; 0 if it isn't paid with the store's tokens.</param>
    public void BuyThemeStoreItem(string type, string index, XUIEventCallback? cb, int consumeNum, int buyNum) =>
        Claim("FeedAction.themeShopping", JsonTree.Create("type", type, "index", index, "num", buyNum), ToCallback(cb),
            _ =>
        {
            var row = $"{ThemeData}{type}.task.{index}.";
            var purse = type == ThemeType.TokenStore
                ? Theme + ".theme_item_num"
                : $"{ThemeData}{type}.consume_item_num";
            Store.SetInt(row + "buy_num",
                Math.Min(Store.GetInt(row + "limit"), Store.GetInt(row + "buy_num") + buyNum));
            if (consumeNum > 0)
                Store.SetInt(purse, Math.Max(0, Store.GetInt(purse) - buyNum * consumeNum));
        });

    public void BuyFestivalSpecialsItem(string type, string index, XUIEventCallback? cb, int buyNum) =>
        BuyThemeStoreItem(type, index, cb, 0, buyNum);

    /// <summary>Adds to the progress of a theme task, if a theme activity with this task is running.</summary>
    public void UpdateThemeActivityProgress(string taskId, int deltaNum)
    {
        var theme = GetStored(Theme);
        if (theme.GetString("theme_id").Length > 0 && Now >= theme.GetInt("start_time")
            && Now < theme.GetInt("end_time")
            && Store.GetSubJsonTree(ThemeData + taskId) is { } task)
            Store.SetInt($"{ThemeData}{taskId}.num", Math.Max(0, task.GetInt("num") + deltaNum));
    }

    public bool GetThemeActivitiesRedPoint(string taskId) => Now < Store.GetInt(Theme + ".reward_time")
        && GetStored($"{ThemeData}{taskId}.task").SubTrees()
            .Any(task => task.Row.GetInt("fn") != Claimed
                && Store.GetInt($"{ThemeData}{taskId}.num") >= task.Row.GetInt("condition"));

    public void CheckThemeActivitiesRedPoint()
    {
        foreach (var type in GetStored(Theme + ".theme_data").GetKeys())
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
        Watch(Theme, CheckThemeActivitiesRedPoint);
        DayBegan += () => UpdateThemeActivitiesView(null);
    }
}
