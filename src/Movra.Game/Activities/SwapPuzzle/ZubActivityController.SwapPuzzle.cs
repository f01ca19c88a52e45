namespace Movra.Game;

// The swap puzzle.
public partial class ZubActivityController
{
    /// <summary>Returns a level's numbers of columns and rows.</summary>
    public static (int x, int y) GetPuzzleSize(int lv) =>
        (Table("puzzle", $"{lv}").GetInt("form.x"), Table("puzzle", $"{lv}").GetInt("form.y"));

    public static int GetLevelTime(int lv) => Table("puzzle", $"{lv}").GetInt("time_limit");

    public static int GetRewardNum(int lv) => Table("puzzle", $"{lv}").GetInt("reward.D");

    /// <param name="reported">Called with whether the server has accepted the report. If it hasn't, the player is shown
    /// the error.</param>
    public static void GameWin(int lv, bool won, Action<bool>? reported = null) =>
        GlobalManager.requestMgr.Request(
            "MiniGameAction.play", JsonTree.Create("tp", won ? 1 : 2, "st", lv),
            (_, _, _, _) => reported?.Invoke(true), failed: () => reported?.Invoke(false));

    /// <param name="st">1 for a start, 2 for asking for help.</param>
    public static void StatPuzzle(int type, int st) =>
        Request("ClientAction.statMiniGame", null, "type", type, "st", st);

    public JsonTree? GetPuzzleInfo() => Store.GetSubJsonTree("activityCalendar.data");
}
