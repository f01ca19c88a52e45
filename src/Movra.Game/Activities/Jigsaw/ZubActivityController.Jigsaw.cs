namespace Movra.Game;

// The jigsaw: its requests, and the board of the running game. The client sends the board to the server only when it is
// full.
public partial class ZubActivityController
{
    public const string JigsawGamePath = "interestingPuzzle";
    public const int JigsawPieces = 35;

    private const string JigsawPath = ThemeDataPath + ThemeType.Jigsaw;

    private readonly List<int> loosePieces = [];
    private readonly List<string> placedPieces = [];

    /// <summary>Returns the piece's number from a name like "2_17", or -1 if there is none.</summary>
    public static int GetFragValue(string? spriteName) =>
        spriteName?.Split('_', 2) is [_, var text] && int.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : -1;

    public static void PuzzleRankView(string pictureId, int kingdom, UIEventCallback? cb) =>
        Request("RankingAction.PuzzleRankView", cb, "p_id", pictureId, "k", kingdom);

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
        var encryptedList = AESHelper.Encrypt($"{list}{Now}", Store.GetString("t_date2"), Store.GetString("t_date"));
        SendWithStatus("ActivityAction.puzzleVerify", JsonTree.Create("id", id, "list", encryptedList), cb, reply =>
        {
            StoreJigsaw(reply);
            PuzzleEnd();
        });
    }

    /// <summary>Starts a game with shuffled pieces.</summary>
    public void SetInterestingPuzzle(string id)
    {
        loosePieces.Clear();
        loosePieces.AddRange(Enumerable.Range(1, JigsawPieces));
        XUtil.Shuffle(loosePieces);
        placedPieces.Clear();
        placedPieces.AddRange(Enumerable.Repeat("", JigsawPieces));
        var end =
            Math.Min(Now + Store.GetInt($"{JigsawPath}.task.{id}.star.1.max"), Store.GetInt(ThemePath + ".end_time"));
        SetStored(JigsawGamePath,
            JsonTree.Create("id", id, "end_time", end, "fragment", loosePieces, "puzzle", placedPieces));
    }

    /// <summary>
    /// Moves a loose piece into a cell of the board. A piece that was already in the cell becomes loose.
    /// </summary>
    public void ChangePuzzleItem(int index, string spriteName)
    {
        if (loosePieces.IndexOf(GetFragValue(spriteName)) is >= 0 and var fragmentIndex)
        {
            if (GetFragValue(placedPieces[index]) is not -1 and var replaced)
                loosePieces[fragmentIndex] = replaced;
            else
                loosePieces.RemoveAt(fragmentIndex);
        }
        placedPieces[index] = spriteName;
        StoreBoard();
    }

    /// <summary>Swaps the contents of two cells of the board.</summary>
    public void ReplacePuzzleItem(int index1, int index2)
    {
        (placedPieces[index1], placedPieces[index2]) = (placedPieces[index2], placedPieces[index1]);
        StoreBoard();
    }

    /// <summary>Moves a piece from the board back to the loose pieces.</summary>
    public void RemovePuzzleItem(int index, int fragmentIndex, string spriteName)
    {
        if (GetFragValue(spriteName) is not -1 and var piece)
            loosePieces.Insert(fragmentIndex, piece);
        placedPieces[index] = "";
        StoreBoard();
    }

    /// <summary>Removes the game that has ended from the store.</summary>
    public void PuzzleEnd()
    {
        Store.SetObject(JigsawGamePath, null, false);
        CheckPuzzleRedPoint();
    }

    /// <summary>Updates the jigsaw's badge.</summary>
    public void CheckPuzzleRedPoint() => RedPoints.SetHandleState(ThemeNode + ThemeType.Jigsaw,
        Now < Store.GetInt(ThemePath + ".end_time") && Now >= Store.GetInt(JigsawGamePath + ".end_time")
        && GetStored(JigsawPath + ".task").SubTrees()
            .Any(picture => GetStored($"{JigsawPath}.info.g_r.{picture.Key}") is var record
            && record.GetInt("l") == 1 && record.GetInt("c") < picture.Row.GetInt("free")));

    private void StoreJigsaw(JsonTree reply)
    {
        SetStored(JigsawPath + ".info", JsonTree.Create(
            "n", reply.GetInt("n"), "g_r", reply.GetSubJsonTree("g_r"),
            "l_t", reply.GetString("l_t"), "last_id", reply.GetString("last_id")));
        CheckPuzzleRedPoint();
    }

    private void StoreBoard() =>
        Store.UpdatePropertySet(
            new JsonTree { [JigsawGamePath + ".fragment"] = loosePieces, [JigsawGamePath + ".puzzle"] = placedPieces });
}
