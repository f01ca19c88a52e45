/*
 * Moves the player between the views and keeps them in step with the store. ShowListOrGame is the
 * entry point: a stored game leads to ShowGame, otherwise the list is drawn. A card of the list
 * opens ShowDetails, whose button starts a game or returns to the running one. When time runs out,
 * GameCountDownEnd removes the game and goes back to ShowListOrGame. The views share _pictureId,
 * which the ranking, the strip and the check of the solution also use.
 */
namespace Movra.Game;

/// <summary>
/// The jigsaw game, with three views: the list of pictures, the details of one picture, and the board.
/// </summary>
public partial class UIInterestingPuzzle : ThemeGame
{
    public const string Screen = "InterestingPuzzleUI";

    /// <summary>
    /// These are the names of the objects under "Views" as well as the values of _openView.
    /// </summary>
    private const string SelectView = "SelectView", StartView = "StartView", GameView = "GameView";

    private string _openView = "", _pictureId = "";

    /// <summary>Whether the details view was opened from a running game, to which the player can return.</summary>
    private bool _isPreview;

    protected override string RulesKey => "desc_puzzle";

    /// <summary>
    /// "task" holds a row for each picture, and "info" the player's progress.
    /// </summary>
    private static JsonTree JigsawData => ThemeViews.Theme.SubTree("theme_data.25");

    /// <summary>
    /// Without a game this is an empty tree, whose end time reads as 0.
    /// </summary>
    private static JsonTree RunningGame => Store.GetSubJsonTree(ZubActivityController.JigsawGamePath) ?? JsonTree.Empty;

    public static void Show()
    {
        if (!UIMgr.instance.IsUIActive(Screen))
            UIMgr.instance.ShowUI(Screen);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("puzzle");
        // The mask may still be on from a check that was running when the screen closed.
        SetActive("Mask", false);
        ShowListOrGame();
    }

    public override void OnEscape()
    {
        // Only details opened from the list lead back to it. A preview is left to the base class,
        // like the other views.
        if (_openView == StartView && !_isPreview)
            ShowListOrGame();
        else
            base.OnEscape();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("PreviewBtn", () => ShowDetails(_pictureId, isPreview: true));
        OnTap("RankBtn", () => UIPuzzleRanking.Show(_pictureId));
        OnTap("GiftBtn", () => UIPuzzleRewardPreview.Show(JigsawData.SubTree("task." + _pictureId)));
        BindBoard();
        RedrawOn(RedrawPieceCounts, "themeActivity.theme_data.25");
    }

    private static void Unlock(string id, JsonTree row, UIEventCallback unlocked)
    {
        // With a price of 30 and 22 pieces owned, 8 are missing and the player is told so. With 30
        // or more, the confirmation follows.
        if (row.GetInt("num") - JigsawData.GetInt("info.n") is > 0 and var missing)
        {
            ShowMessage(Text("word_lack_article", missing), true);
            return;
        }
        ShowConfirm(Text("word_active_puzzle"), "word_ok", () =>
        {
            // For "1,2" both pictures must have been solved. The first unsolved one is named in
            // the message, and no request is sent.
            var requiredPictures = row.GetString("unlock").Split(',', StringSplitOptions.RemoveEmptyEntries);
            if (Array.Find(requiredPictures, static picture =>
                JigsawData.GetInt($"info.g_r.{picture}.r") <= 0) is { } unfinished)
                ShowMessage(Text("msg_finish_first", unfinished));
            else
                Activities.PuzzleUnlock(id, unlocked);
        });
    }

    private void SetView(string view) => xSubObject("Views").ShowOnly(_openView = view);

    private void ShowListOrGame()
    {
        // This also holds for a game whose time is up, which ShowGame then ends.
        if (RunningGame.GetInt("end_time") > 0)
        {
            ShowGame();
            return;
        }
        SetView(SelectView);
        // A new game starts with the strip at its first centre, while a return from the preview
        // keeps the position.
        _centredPiece = FirstCentre;
        UpdateList();
        // The base method is passed because the override could lead back to the list instead.
        Object.StartThemeCountdown(base.OnEscape, UpdateList);
    }

    /// <summary>
    /// The board is left alone, so a store change can't disturb a drag.
    /// </summary>
    private void RedrawPieceCounts()
    {
        if (_openView == SelectView)
            UpdateList();
        else if (_openView == StartView)
            ShowDetails(_pictureId, _isPreview);
    }

    private void UpdateList()
    {
        SetText("ItemNum", JigsawData.GetInt("info.n"));
        List("List").Fill(JigsawData.SubTree("task").SubTrees(), (card, picture) =>
        {
            // In the reward stage every picture can be opened, but ShowDetails hides the start
            // button.
            var isOpen = ThemeViews.IsRewardStage || JigsawData.GetInt($"info.g_r.{picture.Key}.l") == 1;
            card.SetText("nameLabel", Text("game_puzzle") + picture.Key);
            card.GetWidget<Picture>("thumb").ShowPiece(PuzzlePictures.LoadPicture(picture.Key));
            card.GetWidget<Picture>("thumb").Alpha = isOpen ? 1 : 0.6f;
            card.SetActive("done", JigsawData.GetInt($"info.g_r.{picture.Key}.r") > 0);
            card.SetText("Start", isOpen ? Text(ThemeViews.IsRewardStage ? "FUNDS_play_event19" : "word_gI") : "");
            card.SetActive("PriceInfo", !isOpen);
            card.SetText("Price", picture.Row.GetInt("num"));
            card.OnTap("buyBtn", isOpen
                ? () => ShowDetails(picture.Key, isPreview: false)
                : () => Unlock(picture.Key, picture.Row, WhileOpen(_ => UpdateList())));
        });
    }

    private void ShowDetails(string id, bool isPreview)
    {
        var (view, row, record) =
            (xSubObject(StartView), JigsawData.SubTree("task." + id), JigsawData.SubTree("info.g_r." + id));
        // With 3 free games and 1 played, the button offers 2. At 0 or less the price is shown
        // instead.
        var freeGames = row.GetInt("free") - record.GetInt("c");
        (_pictureId, _isPreview) = (id, isPreview);
        SetView(StartView);
        view.SetText("StartItemNum",
            NameValue("word_piece_collected", NumberFormat.Fraction(JigsawData.GetInt("info.n"), row.GetInt("num"))));
        view.SetText("PersonalBest", UIPuzzleRanking.FormatBestTime(record.GetInt("t")));
        view.GetWidget<Picture>("PuzzleTex").ShowPiece(PuzzlePictures.LoadPicture(id));
        view.SetActive("StartBtn", !ThemeViews.IsRewardStage);
        view.GetWidget<Button>("StartBtn").SetButtonSpriteName(isPreview ? "btn_lvse" : "btn_chengse");
        view.SetText("Start", isPreview ? Text("word_continue") : freeGames > 0
            ? $"{Text("word_freeofcharge")} {freeGames}" : "");
        view.SetActive("PriceInfo", !isPreview && freeGames < 1);
        if (row.Goods("cost") is [var price, ..])
        {
            view.GetWidget<Sprite>("Icon").SetSpriteName(price.id);
            view.SetText("Price", price.count);
        }
        // The preview returns to the running game without a request. Otherwise ShowGame has to
        // wait for the reply, because PuzzlePlay stores the new game only then.
        view.OnTap("StartBtn",
            isPreview ? ShowGame : () => Activities.PuzzlePlay(id, WhileOpen(_ => ShowGame())));
    }

    /// <summary>
    /// The picture's id comes from the stored game, since the screen may have been reopened without
    /// going through the details.
    /// </summary>
    private void ShowGame()
    {
        (_pictureId, _isPreview) = (RunningGame.GetString("id"), false);
        SetView(GameView);
        SetActive("drag_item", false);
        UpdateSlots();
        UpdateStrip(recentre: false);
        var seconds = RunningGame.GetInt("end_time") - Now;
        Object.StartCountdown("CountDown", seconds, GameCountDownEnd);
        // Ends a game whose time ran out while the screen was closed.
        if (seconds < 1)
            GameCountDownEnd();
    }

    private void GameCountDownEnd()
    {
        // Breaks off a running drag before the message appears.
        PointerEvents.Current.Cancel();
        ThemeViews.PlaySound("sound_fail1");
        UIMgr.instance.ShowMessageBox(Text("word_challenge_ended"), MessageBoxMode.OK, _ =>
        {
            // The game must be removed first, or ShowListOrGame would find it and end it again.
            Activities.PuzzleEnd();
            if (IsActive())
                ShowListOrGame();
        }, "word_prompt");
    }
}
