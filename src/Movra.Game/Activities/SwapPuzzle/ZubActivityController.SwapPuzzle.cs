namespace Movra.Game;

// The swap puzzle: its levels and its requests.
public partial class ZubActivityController
{
    /// <summary>Returns how many columns and rows a level has.</summary>
    public static (int x, int y) GetPuzzleSize(int lv) =>
        (Table("puzzle", $"{lv}").GetInt("form.x"), Table("puzzle", $"{lv}").GetInt("form.y"));

    public static int GetLevelTime(int lv) => Table("puzzle", $"{lv}").GetInt("time_limit");

    /// <summary>Returns how many diamonds a level brings.</summary>
    public static int GetRewardNum(int lv) => Table("puzzle", $"{lv}").GetInt("reward.D");

    /// <summary>Reports to the server that the player has won or lost a level.</summary>
    /// <param name="reported">Receives whether the server has accepted the report. After a failure, the player also
    /// sees the error.</param>
    public static void GameWin(int lv, bool won, Action<bool>? reported = null) =>
        GlobalManager.requestMgr.Request(
            "MiniGameAction.play", JsonTree.Create("tp", won ? 1 : 2, "st", lv),
            (_, _, _, _) => reported?.Invoke(true), failed: () => reported?.Invoke(false));

    /// <summary>
    /// Reports that the player has started a level, or has asked for help, for which the server allows him another try.
    /// </summary>
    /// <param name="st">1 for a start, 2 for asking for help.</param>
    public static void StatPuzzle(int type, int st, UIEventCallback? reported = null) =>
        Request("ClientAction.statMiniGame", reported, "type", type, "st", st);

    /// <summary>Returns all entries of the event calendar, including the puzzle.</summary>
    public JsonTree? GetPuzzleInfo() => Store.GetSubJsonTree("activityCalendar.data");
}
