namespace Movra.Game;

/// <summary>
/// A shell game with three cups. The shuffle is only an animation: the server decides whether the player wins,
/// whichever cup he taps.
/// </summary>
public class UILoverGame : LoverScreen
{
    private const int CupCount = 3, MiddleCup = 1, ShuffleCount = 7, LossesForHint = 3;
    private const float LiftSeconds = 0.3f, ShuffleSeconds = 0.15f, WiggleSeconds = 0.6f;

    private static readonly Vector3 s_liftOffset = new(0, 90, 0);
    private static readonly (string Button, int Roses)[] s_stakes = [("startBtn", 1), ("startBtn_5", 5),
        ("startBtn_10", 10)];

    private SceneObject[] cupList = [];
    private Vector3[] posList = [];
    private int selectCup, m_rose_num = 1;

    public static void Show(string id) => Open("LoverGameUI", "id", id);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (HasPlayer)
            UILoverDetails.Show(ShownId);
    }

    [Callable]
    public void GameResult(bool win)
    {
        UpdateInfo();
        ShowMessage($"{Text("lover_12")} +{Lovers.Lover(ShownId).GetInt("D2_offset")}");
        SetText("talk", Text(win ? "Rose_event_game6" : "Rose_event_game7"));
        Figure.PlayAnimation(win ? "Dance" : "Sad");
        if (win)
        {
            ShowAt("flower", selectCup);
            SetActive("flowerLight", true);
            PlayAtVoiceVolume("sound_game_2");
        }
        StartRoutine(ShowEnd());
    }

    /// <summary>Hides the cups and the flower.</summary>
    public void InitCup()
    {
        SetActive("flower", false);
        foreach (var cup in cupList)
        {
            Tween.StopAll(cup);
            cup.SetActive(false);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        cupList = [.. Enumerable.Range(1, CupCount).Select(n => xSubObject($"cup_{n}"))];
        posList = Array.ConvertAll(cupList, static cup => cup.Transform.LocalPosition);
        foreach (var (i, cup) in cupList.Index())
            OnTap(cup.Name, () => Guess(i));
        foreach (var (button, roses) in s_stakes)
            OnTap(button, () => StartBtnOnClick(roses));
        OnTap("addBtn", static () => UIGetItem.Show("Item", LoverController.GAME_ITEM, null));
        OnTap("DetailBtn", static () => ShowRules("Rose_event_play1"));
        RedrawOn(UpdateInfo, "bagView.item_list");
    }

    protected override void Draw()
    {
        ShowModel(Figure, Lovers.GetModelName(ShownId));
        UpdateInfo();
        WaitGame();
    }

    private void UpdateInfo()
    {
        var roses = Lovers.RedGame();
        var colour = roses < 1 ? "EE0000" : "ffe5c4";
        SetText("flowerNum", NameValue("Rose_event_game3", $"[{colour}]{roses:N0}[-]/{Rules.GetInt("max_rose"):N0}"));
        xWidget<Label>("startBtn").Color = XColorTable.BBCodeToColor(colour);
        var availableStakes = LoverController.Table("love_game").SubTrees()
            .LastOrDefault(band => band.Row.GetInt("min") <= roses && roses <= band.Row.GetInt("max")).Row.SubTree(
                "multiple").Count;
        for (var i = 1; i < s_stakes.Length; i++)
            SetActive(s_stakes[i].Button, availableStakes > i);
    }

    private void WaitGame()
    {
        foreach (var objectName in (string[])["win", "flowerLight", "cupAni"])
            SetActive(objectName, false);
        SetActive("BtnG", true);
        SetText("talk", Text("Rose_event_game4"));
        InitCup();
    }

    private void StartBtnOnClick(int roses)
    {
        // Lets the player go on if no companion can become closer, because tasks ask for the game.
        var wastesRoses = IsClosest(ShownId) && !Lovers.GetAllGirlsId().Where(Lovers.IsMarried).All(IsClosest);
        if (wastesRoses || Lovers.RedGame() < roses)
        {
            ShowMessage(wastesRoses ? "lover_closest" : "Rose_event_game2");
            return;
        }
        m_rose_num = roses;
        StartRoutine(StartGame());

        static bool IsClosest(string id) =>
            Lovers.Lover(id).GetInt("D2") >= LoverController.GetCompanionRow(id).GetInt("intimacy_limit");
    }

    private void ShowAt(string objectName, int cupIndex)
    {
        var transform = xSubObject(objectName).Transform;
        transform.LocalPosition = transform.LocalPosition with { X = posList[cupIndex].X };
        SetActive(objectName, true);
    }

    private void ResetCups(bool canBeTapped)
    {
        foreach (var (i, cup) in cupList.Index())
        {
            Tween.StopAll(cup);
            (cup.Transform.LocalPosition, cup.Transform.LocalEulerAngles) = (posList[i], Vector3.Zero);
            cup.Need<Button>().Enabled = canBeTapped;
        }
    }

    private IEnumerator StartGame()
    {
        SetActive("BtnG", false);
        ShowAt("flower", MiddleCup);
        Array.ForEach(cupList, static cup => cup.SetActive(true));
        ResetCups(canBeTapped: false);
        yield return Tween.LocalPosition(cupList[MiddleCup], posList[MiddleCup] + s_liftOffset, LiftSeconds);
        yield return Wait.Seconds(0.5f);
        yield return Tween.LocalPosition(cupList[MiddleCup], posList[MiddleCup], LiftSeconds);
        SetActive("flower", false);
        var shuffleSound = PlayAtVoiceVolume("sound_shuffle");
        for (var step = 0; step < ShuffleCount; step++)
        {
            yield return Wait.Seconds(ShuffleSeconds);
            foreach (var (cup, position) in cupList.Zip(XUtil.Shuffled(posList)))
                Tween.LocalPosition(cup, position, ShuffleSeconds);
        }
        yield return Wait.Seconds(ShuffleSeconds);
        if (shuffleSound != null)
            shuffleSound.Stop();
        SetText("talk", Text("Rose_event_game5"));
        ResetCups(canBeTapped: true);
        if (Store.GetInt("ladyInfo.guessLoseCount") >= LossesForHint)
        {
            var removedCup = GlobalManager.random.Next(CupCount);
            cupList[removedCup].SetActive(false);
            ShowAt("cupAni", removedCup);
            xWidget<RotationTween>("cupAni").Restart();
        }
        yield return Wait.Seconds(3);
        yield return ShakeCups();
    }

    /// <summary>Shakes the cups in turn until the player taps one.</summary>
    private IEnumerator ShakeCups()
    {
        while (true)
        {
            foreach (var cup in cupList)
            {
                Tween.RotateBy(cup, new Vector3(0, 0, 9), WiggleSeconds / 4).Repeat(4, pingPong: true);
                yield return Wait.Seconds(WiggleSeconds);
            }
            yield return Wait.Seconds(WiggleSeconds);
        }
    }

    private void Guess(int cup)
    {
        selectCup = cup;
        StopAllRoutines();
        ResetCups(canBeTapped: false);
        Lovers.RequestGuessRose(ShownId, m_rose_num, failed: WaitGame);
    }

    private IEnumerator ShowEnd()
    {
        yield return Tween.LocalPosition(cupList[selectCup], posList[selectCup] + s_liftOffset, LiftSeconds);
        var wins = Store.GetInt("ladyInfo.guessWinCount");
        SetActive("win", wins >= 2);
        SetText("comboNum", $"x{wins}");
        yield return Wait.Seconds(wins >= 2 ? 2 : 1);
        WaitGame();
    }
}
