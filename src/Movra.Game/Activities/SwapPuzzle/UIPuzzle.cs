namespace Movra.Game;

/// <summary>
/// A puzzle against the clock: the player swaps the shuffled pieces of a picture until they are in order. The picture
/// may be animated.
/// </summary>
public class UIPuzzle : EventScreen
{
    public const string Screen = "PuzzleUI";

    private const int BoardSize = 640, FrameCount = 40, FramesPerSecond = 8;

    /// <summary>The pieces. The index of a piece is also the index of the cell where it belongs.</summary>
    private readonly List<Picture> m_pieces = [];

    /// <summary>The index of the piece in each cell.</summary>
    private readonly List<int> m_pieceInCell = [];

    private int columns, rows, curLv, maxLv, maxTime, m_picture, m_pictureToResume, frameIndex;
    private bool m_isPlaying;

    private JsonTree Entry => viewData ?? JsonTree.Empty;

    private bool IsAnimated => Entry.GetInt("ab_mode") != 1;

    private bool IsSolved => m_pieceInCell.Index().All(static cell => cell.Index == cell.Item);

    private XProgressSlideBar Bar => xWidget<XProgressSlideBar>("proBar");

    private XCountdown Clock => xWidget<XCountdown>("lastTime");

    /// <param name="entry">The puzzle's entry in the event calendar.</param>
    public static void Show(JsonTree entry) => UIMgr.instance.ShowUI(Screen, entry);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        maxLv = Entry.GetInt("st_max");
        curLv = Math.Min(Entry.GetInt("st") + 1, maxLv);
        NextLevel();
        if (Entry.GetInt("st") >= maxLv)
            ShowWin();
        else if (Entry.GetInt("fail") == 1)
            GameFail(report: false);
        StopAllRoutines();
        if (IsAnimated)
            StartRoutine(Animate());
        if (new ActivityData(Entry.GetString("key"), Entry).FirstPeriod.GetInt("endTime") - Now is > 0 and var left)
            RefreshAfter(left, CloseWhenOver);
    }

    public override void OnClose(XEvent e)
    {
        m_pictureToResume = m_picture;
        if (m_isPlaying && !GlobalManager.isQuitting)
            GameFail(report: true);
        base.OnClose(e);
    }

    public override void OnEscape()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        Clock.stringFormatStr = Localization.Get("word_timeTips5");
        OnTap("startBtn", StartPlay);
        OnTap("nextBtn", () =>
        {
            curLv++;
            NextLevel();
        });
        OnTap("sendSystem", () => AskForHelp(static link => MessengerMgr.instance.SystemShareText("", link)));
        OnTap("sendMessage", () => AskForHelp(static link => MessengerMgr.instance.ShareLinkToMessenger(link, "")));
        OnTap("Close", () =>
        {
            if (m_isPlaying)
                UIMgr.instance.ShowOKCancelMessageBox("confirm_challenge", CloseUI, null, "giveup_challenge");
            else
                CloseUI();
        });
        Player.GetEventController().SetEventListener(nameof(XDragItem.DragGroup.Puzzle), this, Swap);
    }

    /// <summary>
    /// Closes the screen when the event is over, but not before the player has finished the current level.
    /// </summary>
    private void CloseWhenOver()
    {
        if (m_isPlaying)
        {
            RefreshAfter(0, CloseWhenOver);
            return;
        }
        ShowMessage("msg_event_end");
        CloseUI();
    }

    private void AskForHelp(Action<string> share)
    {
        if (Uri.TryCreate(Entry.GetString("invite_url"), UriKind.Absolute, out var link)
            && link.Scheme is "http" or "https")
            share(link.OriginalString);
        ZubActivityController.StatPuzzle(Entry.GetInt("ab_mode"), 2, WhileOpen(_ => Reload()));
    }

    /// <summary>Shows the puzzle again with its data from the server.</summary>
    private void Reload() => Player.GetActivityController().ActivityCalendar(WhileOpen(reply =>
    {
        // Between two periods, the entry has no levels.
        if (reply.GetSubJsonTree("data.PUZZLE") is { } entry && entry.ContainsKey("st_max"))
            Show(entry);
        else
            CloseUI();
    }));

    private void NextLevel()
    {
        var rules = Table("kelda_rule");
        var pictureCount = Math.Max(1, rules.GetInt(IsAnimated ? "dynamic_num" : "static_state_num"));
        var others =
            Enumerable.Range(1, pictureCount).Where(picture => picture != m_picture || pictureCount == 1).ToList();
        m_picture = Math.Min(pictureCount, m_pictureToResume != 0
            ? m_pictureToResume : others[GlobalManager.random.Next(others.Count)]);
        m_pictureToResume = 0;
        maxTime = Math.Max(ZubActivityController.GetLevelTime(curLv) - Entry.GetInt("last_t"),
            rules.GetInt("time_min"));
        SetText("curLv", $"{curLv}/{maxLv}");
        SetText("reward", ZubActivityController.GetRewardNum(maxLv));
        ShowTime(maxTime);
        InitPuzzle();
        ShowChoice("startBtn", null);
    }

    private void InitPuzzle()
    {
        (m_isPlaying, (columns, rows)) = (false, ZubActivityController.GetPuzzleSize(curLv));
        xSubObject("Container").DestroyAllChildren();
        m_pieces.Clear();
        m_pieceInCell.Clear();
        for (var k = 0; k < columns * rows; k++)
        {
            var piece = xSubObject("piece").Clone(xSubObject("Container")).Need<Picture>();
            (piece.Object.Name, piece.Width, piece.Height) = ($"{k}", BoardSize / columns, BoardSize / rows);
            piece.Object.SetActive(true);
            m_pieces.Add(piece);
            m_pieceInCell.Add(k);
        }
        ShowPicture();
        PlacePieces();
    }

    private void ShowPicture()
    {
        var texture = IsAnimated
            ? ResourceManager.LoadTexture($"texture/ads/aniImg/{m_picture}/ani_{m_picture}_{frameIndex + 1:00}")
            : PuzzlePictures.LoadPicture(m_picture);
        for (var k = 0; k < m_pieces.Count; k++)
            m_pieces[k].ShowPiece(texture, k, columns, rows);
    }

    private System.Collections.IEnumerator Animate()
    {
        for (; ; frameIndex = (frameIndex + 1) % FrameCount)
        {
            ShowPicture();
            yield return Wait.RealSeconds(1f / FramesPerSecond);
        }
    }

    private void PlacePieces()
    {
        foreach (var (cell, k) in m_pieceInCell.Index())
        {
            var piece = m_pieces[k];
            piece.Transform.LocalPosition =
                new Vector3((cell % columns - (columns - 1) / 2f) * piece.Width,
                    (cell / columns - (rows - 1) / 2f) * piece.Height, 0);
            piece.Object.Need<XDragItem>().Enabled = m_isPlaying;
            piece.Object.SetActive("edge", m_isPlaying);
        }
    }

    private void StartPlay()
    {
        while (IsSolved && m_pieceInCell.Count > 1)
            XUtil.Shuffle(m_pieceInCell);
        m_isPlaying = true;
        PlacePieces();
        ShowChoice("", null);
        // Ends the level when the bar runs out, not when the countdown does: a countdown's callback sends its requests
        // in the background, so the report could arrive after the player's request for help.
        Bar.SetOnFinish(() => GameFail(report: true));
        Bar.StartProgress(maxTime, false);
        Clock.StartCountdown(maxTime, XCountdown.MODE.S);
        ZubActivityController.StatPuzzle(Entry.GetInt("ab_mode"), 1);
    }

    private void Swap(XEvent e)
    {
        if (!m_isPlaying)
            return;
        var (firstCell, secondCell) = (FindCell("srcObj"), FindCell("tarObj"));
        (m_pieceInCell[firstCell], m_pieceInCell[secondCell]) = (m_pieceInCell[secondCell], m_pieceInCell[firstCell]);
        PlacePieces();
        if (IsSolved)
            GameWin();

        int FindCell(string piece) => m_pieceInCell.IndexOf(e.ps.GetSceneObject(piece)!.Name.AsNumber());
    }

    /// <summary>
    /// Reports a solved level. If the report fails, reloads the event: the level has to be played again, unless the
    /// server has counted it anyway.
    /// </summary>
    private void GameWin()
    {
        StopLevel();
        ZubActivityController.GameWin(curLv, true, isAccepted =>
        {
            if (this == null || !IsActive())
                return;
            if (isAccepted)
                ShowWin();
            else
                Reload();
        });
    }

    private void ShowWin()
    {
        StopLevel();
        ShowChoice(curLv < maxLv ? "nextBtn" : "allWinLab",
            curLv < maxLv ? "notice_congratulations" : "notice_passed_all");
    }

    private void GameFail(bool report)
    {
        StopLevel();
        if (report)
            ZubActivityController.GameWin(curLv, false);
        ShowTime(0);
        ShowChoice("help", "fail_ask_help");
    }

    private void StopLevel()
    {
        m_isPlaying = false;
        PlacePieces();
        Bar.Stop();
        Clock.StopCountDown();
    }

    private void ShowTime(int seconds)
    {
        Bar.SetSlideValue(Math.Sign(seconds));
        SetText("lastTime", Text("word_timeTips5", seconds));
    }

    /// <summary>Shows the buttons for what the player can do next, and the level's result.</summary>
    private void ShowChoice(string choice, string? result)
    {
        xSubObject("choices").ShowOnly(choice);
        SetActive("result", result != null);
        SetText("result/Label", result is null ? "" : Text(result));
    }
}
