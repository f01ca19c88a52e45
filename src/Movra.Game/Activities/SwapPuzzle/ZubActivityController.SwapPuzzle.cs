namespace Movra.Game;

// The puzzle of swapped pieces.
public partial class ZubActivityController
{
    /// <summary>Columns and rows.</summary>
    public static (int x, int y) GetPuzzleSize(int lv) =>
        (Table("puzzle", $"{lv}").GetInt("form.x"), Table("puzzle", $"{lv}").GetInt("form.y"));

    public static int GetLevelTime(int lv) => Table("puzzle", $"{lv}").GetInt("time_limit");

    public static int GetRewardNum(int lv) => Table("puzzle", $"{lv}").GetInt("reward.D");

    /// <param name="ended">Hears whether the server has accepted it. Why not is told to the player.</param>
    public static void GameWin(int lv, bool won, Action<bool>? ended = null) =>
        GlobalManager.requestMgr.Request(
            "MiniGameAction.play", JsonTree.Create("tp", won ? 1 : 2, "st", lv),
            (_, _, _, _) => ended?.Invoke(true), failed: () => ended?.Invoke(false));

    /// <param name="st">1 for a start, 2 for asking for help.</param>
    public static void StatPuzzle(int type, int st) =>
        Request("ClientAction.statMiniGame", null, "type", type, "st", st);

    public JsonTree? GetPuzzleInfo() => Store.GetSubJsonTree("activityCalendar.data");
}
