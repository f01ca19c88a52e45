namespace Movra.Game;

/// <summary>
/// A picture's pieces are shuffled, and the player swaps them back in time. The picture is still, or a short film.
/// </summary>
public class UIPuzzle : EventScreen
{
    public const string Screen = "PuzzleUI";

    private const int imgSize = 640, aniLen = 40, mFPS = 8;

    /// <summary>By their numbers, which are those of the cells that they belong in.</summary>
    private readonly List<Picture> listTex = [];

    /// <summary>The piece in each cell.</summary>
    private readonly List<int> curList = [];

    private int col, row, curLv, maxLv, maxTime, curImg, lastImg, frameIndex;
    private bool m_isPlaying;

    private JsonTree Entry => viewData ?? JsonTree.Empty;

    private bool isAni => Entry.GetInt("ab_mode") != 1;

    private bool IsSolved => curList.Index().All(static cell => cell.Index == cell.Item);

    private XProgressSlideBar Bar => xWidget<XProgressSlideBar>("proBar");

    private XCountdown Clock => xWidget<XCountdown>("lastTime");

    /// <param name="entry">Of the calendar.</param>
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
            RefreshAfter(left, LeaveWhenOver);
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

    /// <summary>A level that is being played is left to finish.</summary>
    private void LeaveWhenOver()
    {
        if (m_isPlaying)
        {
            RefreshAfter(0, LeaveWhenOver);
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
        ShowEnd("startBtn", null);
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
        Arrange();
    }

    private void ShowPicture()
    {
        var texture = isAni
            ? ResourceManager.LoadTexture($"texture/ads/aniImg/{curImg}/ani_{curImg}_{frameIndex + 1:00}")
            : PuzzlePictures.Still(curImg);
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

    private void Arrange()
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
        Arrange();
        ShowEnd("", null);
        // Not at the clock's end: what that asks for may come after the help that the player asks for next.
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
        Arrange();
        if (IsSolved)
            GameWin();

        int CellOf(string piece) => curList.IndexOf(e.ps.GetSceneObject(piece)!.Name.AsNumber());
    }

    /// <summary>
    /// A level whose report wasn't accepted is played again, unless the server has it all the same.
    /// </summary>
    private void GameWin()
    {
        Stop();
        ZubActivityController.GameWin(curLv, true, isKept =>
        {
            if (this == null || !IsActive())
                return;
            if (isKept)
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
        Stop();
        ShowEnd(curLv < maxLv ? "nextBtn" : "allWinLab",
            curLv < maxLv ? "notice_congratulations" : "notice_passed_all");
    }

    private void GameFail(bool report)
    {
        Stop();
        if (report)
            ZubActivityController.GameWin(curLv, false);
        ShowTime(0);
        ShowEnd("help", "fail_ask_help");
    }

    private void Stop()
    {
        m_isPlaying = false;
        Arrange();
        Bar.Stop();
        Clock.StopCountDown();
    }

    private void ShowTime(int seconds)
    {
        Bar.SetSlideValue(Math.Sign(seconds));
        SetText("lastTime", Text("word_timeTips5", seconds));
    }

    /// <summary>Shows what the player can do next, and how the level has ended.</summary>
    private void ShowEnd(string choice, string? result)
    {
        xSubObject("choices").ShowOnly(choice);
        SetActive("result", result != null);
        SetText("result/Label", result is null ? "" : Text(result));
    }
}
