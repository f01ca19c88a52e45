namespace Movra.Game;

/// <summary>
/// A puzzle against the clock: the player swaps the shuffled pieces of a picture until they are in order. The picture
/// may be animated.
/// </summary>
public class UIPuzzle : EventScreen
{
    public const string Screen = "PuzzleUI";

    private const int imgSize = 640, aniLen = 40, mFPS = 8;

    /// <summary>The pieces. The index of a piece is also the index of the cell where it belongs.</summary>
    private readonly List<Picture> listTex = [];

    /// <summary>The index of the piece in each cell.</summary>
    private readonly List<int> curList = [];

    private int col, row, curLv, maxLv, maxTime, curImg, lastImg, frameIndex;
    private bool m_isPlaying;

    private JsonTree Entry => viewData ?? JsonTree.Empty;

    private bool isAni => Entry.GetInt("ab_mode") != 1;

    private bool IsSolved => curList.Index().All(static cell => cell.Index == cell.Item);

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
        if (isAni)
            StartRoutine(Animate());
        if (new ActivityData(Entry.GetString("key"), Entry).FirstPeriod.GetInt("endTime") - Now is > 0 and var left)
            RefreshAfter(left, CloseWhenOver);
    }

    public override void OnClose(XEvent e)
    {
        lastImg = curImg;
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
        ShowMessage("activity_alreadyEnd");
        CloseUI();
    }

    private void AskForHelp(Action<string> share)
    {
        if (Uri.TryCreate(Entry.GetString("invite_url"), UriKind.Absolute, out var link)
            && link.Scheme is "http" or "https")
            share(link.OriginalString);
        ZubActivityController.StatPuzzle(Entry.GetInt("ab_mode"), 2);
    }

    private void NextLevel()
    {
        var rules = Table("kelda_rule");
        var randMax = Math.Max(1, rules.GetInt(isAni ? "dynamic_num" : "static_state_num"));
        var others = Enumerable.Range(1, randMax).Where(picture => picture != curImg || randMax == 1).ToList();
        curImg = Math.Min(randMax, lastImg != 0 ? lastImg : others[GlobalManager.random.Next(others.Count)]);
        lastImg = 0;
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
        (m_isPlaying, (col, row)) = (false, ZubActivityController.GetPuzzleSize(curLv));
        xSubObject("Container").DestroyAllChildren();
        listTex.Clear();
        curList.Clear();
        for (var k = 0; k < col * row; k++)
        {
            var piece = xSubObject("piece").Clone(xSubObject("Container")).Need<Picture>();
            (piece.Object.Name, piece.Width, piece.Height) = ($"{k}", imgSize / col, imgSize / row);
            piece.Object.SetActive(true);
            listTex.Add(piece);
            curList.Add(k);
        }
        ShowPicture();
        PlacePieces();
    }

    private void ShowPicture()
    {
        var texture = isAni
            ? ResourceManager.LoadTexture($"texture/ads/aniImg/{curImg}/ani_{curImg}_{frameIndex + 1:00}")
            : PuzzlePictures.LoadPicture(curImg);
        for (var k = 0; k < listTex.Count; k++)
            listTex[k].ShowPiece(texture, k, col, row);
    }

    private System.Collections.IEnumerator Animate()
    {
        for (; ; frameIndex = (frameIndex + 1) % aniLen)
        {
            ShowPicture();
            yield return Wait.RealSeconds(1f / mFPS);
        }
    }

    private void PlacePieces()
    {
        foreach (var (cell, k) in curList.Index())
        {
            var piece = listTex[k];
            piece.Transform.LocalPosition =
                new Vector3((cell % col - (col - 1) / 2f) * piece.Width,
                    (cell / col - (row - 1) / 2f) * piece.Height, 0);
            piece.Object.Need<XDragItem>().Enabled = m_isPlaying;
            piece.Object.SetActive("edge", m_isPlaying);
        }
    }

    private void StartPlay()
    {
        while (IsSolved && curList.Count > 1)
            XUtil.Shuffle(curList);
        m_isPlaying = true;
        PlacePieces();
        ShowChoice("", null);
        // Ends the level with the bar, not with the countdown: a countdown's callback sends its requests in the
        // background, so the report could arrive after the player's request for help.
        Bar.SetOnFinish(() => GameFail(report: true));
        Bar.StartProgress(maxTime, false);
        Clock.StartCountdown(maxTime, XCountdown.MODE.S);
        ZubActivityController.StatPuzzle(Entry.GetInt("ab_mode"), 1);
    }

    private void Swap(XEvent e)
    {
        if (!m_isPlaying)
            return;
        var (one, other) = (CellOf("srcObj"), CellOf("tarObj"));
        (curList[one], curList[other]) = (curList[other], curList[one]);
        PlacePieces();
        if (IsSolved)
            GameWin();

        int CellOf(string piece) => curList.IndexOf(e.ps.GetSceneObject(piece)!.Name.AsNumber());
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
                Player.GetActivityController().ActivityCalendar(WhileOpen(reply =>
                {
                    if (reply.GetSubJsonTree("data.PUZZLE") is { } entry)
                        Show(entry);
                    else
                        CloseUI();
                }));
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
