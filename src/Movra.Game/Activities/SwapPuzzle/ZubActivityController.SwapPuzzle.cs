namespace Movra.Game;

// The puzzle of swapped pieces.
public partial class ZubActivityController
{
    /// <summary>Columns and rows.</summary>
    public static (int x, int y) GetPuzzleSize(int lv) =>
        (Table("puzzle", $"{lv}").GetInt("form.x"), Table("puzzle", $"{lv}").GetInt("form.y"));

    public static int GetLevelTime(int lv) => Table("puzzle", $"{lv}").GetInt("time_limit");

    public static int GetRewardNum(int lv) => Table("puzzle", $"{lv}").GetInt("reward.D");

    public static void GameWin(int lv, bool won) => Fetch("MiniGameAction.play", null, "tp", won ? 1 : 2, "st", lv);

    /// <param name="st">1 for a start, 2 for asking for help.</param>
    public static void StatPuzzle(int type, int st) => Fetch("ClientAction.statMiniGame", null, "type", type, "st", st);

    public JsonTree? GetPuzzleInfo() => Store.GetSubJsonTree("activityCalendar.data");
}
