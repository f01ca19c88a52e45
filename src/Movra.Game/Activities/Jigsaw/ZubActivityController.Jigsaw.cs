namespace Movra.Game;

// The jigsaw: its requests, and the board of the running game. Only the client knows the board until it is full.
public partial class ZubActivityController
{
    public const string JigsawGame = "interestingPuzzle";
    public const int JigsawPieces = 35;

    private const string Jigsaw = ThemeData + ThemeType.Jigsaw;

    private readonly List<int> fragmentList = [];
    private readonly List<string> puzzleList = [];

    /// <summary>Returns the piece's number from a name like "2_17", or -1 if there is none.</summary>
    public static int GetFragValue(string? spriteName) =>
        spriteName?.Split('_', 2) is [_, var text] && int.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : -1;

    public static void PuzzleRankView(string p_id, int k, UIEventCallback? cb) =>
        Request("RankingAction.PuzzleRankView", cb, "p_id", p_id, "k", k);

    public static void RequestActivatePuzzle(int id) =>
        Request("ActivityAction.puzzleUnlock", static reply => Log.Info($"{reply}"), "id", id);

    public static void RequestStartPuzzle(int id, UIEventCallback? cb) =>
        Request("ActivityAction.puzzlePlay", cb, "id", id);

    public void PuzzleUnlock(string id, UIEventCallback? cb) =>
        Send("ActivityAction.puzzleUnlock", JsonTree.Create("id", id), null, reply =>
        {
            if (reply.ContainsKey("key"))
            {
                UIMgr.instance.ShowMessage(Localization.Format(reply.GetString("key"), reply.GetString("pre_id")));
                return;
            }
            StoreJigsaw(reply);
            cb?.Invoke(reply);
        });

    public void PuzzlePlay(string id, UIEventCallback? cb) =>
        Send("ActivityAction.puzzlePlay", JsonTree.Create("id", id), cb, reply =>
        {
            SetInterestingPuzzle(id);
            StoreJigsaw(reply);
        });

    /// <param name="list">The pieces' numbers cell by cell, each followed by a comma.</param>
    public void PuzzleVerify(string id, string list, Action<JsonTree, string>? cb)
    {
        var secret = AESHelper.Encrypt($"{list}{Now}", Store.GetString("t_date2"), Store.GetString("t_date"));
        TrySend("ActivityAction.puzzleVerify", JsonTree.Create("id", id, "list", secret), cb, reply =>
        {
            StoreJigsaw(reply);
            PuzzleEnd();
        });
    }

    public void SetInterestingPuzzle(string id)
    {
        fragmentList.Clear();
        fragmentList.AddRange(Enumerable.Range(1, JigsawPieces));
        XUtil.Shuffle(fragmentList);
        puzzleList.Clear();
        puzzleList.AddRange(Enumerable.Repeat("", JigsawPieces));
        var end = Math.Min(Now + Store.GetInt($"{Jigsaw}.task.{id}.star.1.max"), Store.GetInt(Theme + ".end_time"));
        SetStored(JigsawGame,
            JsonTree.Create("id", id, "end_time", end, "fragment", fragmentList, "puzzle", puzzleList));
    }

    /// <summary>
    /// Moves a loose piece into a cell of the board. A piece that was in the cell takes its place among the loose ones.
    /// </summary>
    public void ChangePuzzleItem(int index, string spriteName)
    {
        if (fragmentList.IndexOf(GetFragValue(spriteName)) is >= 0 and var place)
        {
            if (GetFragValue(puzzleList[index]) is not -1 and var replaced)
                fragmentList[place] = replaced;
            else
                fragmentList.RemoveAt(place);
        }
        puzzleList[index] = spriteName;
        StoreBoard();
    }

    public void ReplacePuzzleItem(int index1, int index2)
    {
        (puzzleList[index1], puzzleList[index2]) = (puzzleList[index2], puzzleList[index1]);
        StoreBoard();
    }

    public void RemovePuzzleItem(int index, int fragmentIndex, string spriteName)
    {
        if (GetFragValue(spriteName) is not -1 and var piece)
            fragmentList.Insert(fragmentIndex, piece);
        puzzleList[index] = "";
        StoreBoard();
    }

    public void PuzzleEnd()
    {
        Store.SetObject(JigsawGame, null, false);
        CheckPuzzleRedPoint();
    }

    public void CheckPuzzleRedPoint() => RedPoints.SetHandleState(ThemeNode + ThemeType.Jigsaw,
        Now < Store.GetInt(Theme + ".end_time") && Now >= Store.GetInt(JigsawGame + ".end_time")
        && GetStored(Jigsaw + ".task").SubTrees()
            .Any(picture => GetStored($"{Jigsaw}.info.g_r.{picture.Key}") is var record
            && record.GetInt("l") == 1 && record.GetInt("c") < picture.Row.GetInt("free")));

    private void StoreJigsaw(JsonTree reply)
    {
        SetStored(Jigsaw + ".info", JsonTree.Create(
            "n", reply.GetInt("n"), "g_r", reply.GetSubJsonTree("g_r"),
            "l_t", reply.GetString("l_t"), "last_id", reply.GetString("last_id")));
        CheckPuzzleRedPoint();
    }

    private void StoreBoard() =>
        Store.UpdatePropertySet(
            new JsonTree { [JigsawGame + ".fragment"] = fragmentList, [JigsawGame + ".puzzle"] = puzzleList });
}
