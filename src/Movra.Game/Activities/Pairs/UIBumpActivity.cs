namespace Movra.Game;

/// <summary>
/// The pairs game: the player chooses a challenger and sees all cards. After the cards have been shuffled, he turns
/// them over two at a time to find pairs.
/// </summary>
public class UIBumpActivity : XUIBehaviour
{
    private const int RunningStatus = 2;
    private const float MoveSeconds = 0.5f, FanAngle = -3;

    private readonly List<UIBumpCard> _cards = [];

    /// <summary>The positions of the cards that have been turned over in this turn, at most two.</summary>
    private List<int> _openedThisTurn = [];

    private bool _isShuffling;
    private string _selectedHero = "";

    public enum State
    {
        SELECT,
        CARD_SHOWING,
        PLAYING,
    }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubActivityController Activities => Player.GetZubActivityController();

    private static JsonTree GameData => Activities.GetPairMatchData() ?? JsonTree.Empty;

    private static int Cost => ConfigManager.Table("kelda_rule").GetInt("pair_cost");

    /// <summary>
    /// Whether turning over another new card is free. Also counts cards whose requests are still pending, so that the
    /// player is never charged without being asked.
    /// </summary>
    private bool IsFree =>
        GameData.GetIntList("hasOpenIndex").Union(_openedThisTurn).Count() < ConfigManager.Table("kelda_rule")
            .GetInt("pair_free");

    private bool IsNeedReset => GameData.GetString("target") is { Length: > 0 } target && target != _selectedHero;

    /// <summary>Shows the list of challengers.</summary>
    public void UpdateView()
    {
        SetState(State.SELECT);
        var heroes = GameData.GetStringList("targetList");
        _selectedHero = heroes.Contains(GameData.GetString("target"))
            ? GameData.GetString("target") : heroes.FirstOrDefault("");
        ShowChallengers();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.OnTap("btn_back", UpdateView);
        Object.OnTap("btn_reward", UIBumpRewardPool.ShowUI);
    }

    private static string GetHeroName(string hero) =>
        Localization.Get(ConfigManager.Row("hero", hero).GetString("name"));

    private static void ConfirmReset(string question, StdCallbackFunc confirmed)
    {
        if (GameData.GetInt("resetNum") < 1)
            UIMgr.instance.ShowMessage("msg_no_chance");
        else
            UIMgr.instance.ShowOKCancelCloseMessageBox(question, confirmed, null);
    }

    private XUIEventCallback CreateCallback(Action next) => new(this, _ => next());

    private void SetState(State state)
    {
        Object.ShowOnly(state == State.SELECT ? "select_state" : "play_state");
        if (state != State.SELECT)
            ShowCards();
    }

    private void ShowChallengers()
    {
        var isRunning = GameData.GetInt("status") != 0 && !IsNeedReset;
        Object.List("challengers").Fill(GameData.GetStringList("targetList"), (cell, hero) =>
        {
            cell.GetWidget<Picture>("head").Image = ConfigManager.Row("hero", hero).GetString("icon");
            cell.SetText("name", GetHeroName(hero));
            cell.SetActive("selected", hero == _selectedHero);
            cell.SetListener(() =>
            {
                _selectedHero = hero;
                ShowChallengers();
            });
        });
        Object.SetText("versus", Localization.Format("Lineup_pk", GetHeroName(_selectedHero)));
        Object.SetText("chances", Localization.Get("chance_reset") + GameData.GetInt("resetNum"));
        Object.ShowActionButton("btn_select", isRunning ? "btn_lvse" : "btn_lanse",
            Localization.Get(IsNeedReset ? "word_reset" : isRunning ? "word_continue" : "word_gI"), StartChallenge);
    }

    private void StartChallenge()
    {
        if (IsNeedReset)
            ConfirmReset(Localization.Format("notice_abandon_challenge_2", GetHeroName(_selectedHero)),
                () => Activities.ReqPairMatchActionReset(CreateCallback(ShowChallengers)));
        else if (GameData.GetInt("status") is not 0 and var status)
            SetState(status == 1 ? State.CARD_SHOWING : State.PLAYING);
        else
            Activities.ReqSelectChallenger(_selectedHero, CreateCallback(() => SetState(State.CARD_SHOWING)));
    }

    private void ShowCards()
    {
        StopAllRoutines();
        (_isShuffling, _openedThisTurn) = (false, Activities.GetLastOpenedIndex());
        _cards.Clear();
        Object.List("cards").Fill(GameData.GetIntList("show"), (cell, id) =>
        {
            var card = cell.NeedInChildren<UIBumpCard>();
            (cell.Name, card.index, card.state) =
                ($"{_cards.Count}", _cards.Count, UIBumpCard.GetStateByIndex(_cards.Count));
            card.UpdateView($"{id}");
            card.UpdateCostIcon();
            card.UpdateStateView();
            cell.OnTap("touch", () => OnCardClick(card));
            _cards.Add(card);
        });
        UpdateNextPrice();
        var isRunning = GameData.GetInt("status") == RunningStatus;
        Object.SetText("reset_count", Localization.Get("chance_reset") + GameData.GetInt("resetNum"));
        Object.ShowActionButton(
            "btn_play", isRunning ? "btn_lanse" : "btn_lvse", Localization.Get(isRunning ? "word_reset" : "word_begin"),
            StartOrReset);
    }

    private void UpdateNextPrice() => Object.SetText("next_price/Label", IsFree ? 0 : Cost);

    private void StartOrReset()
    {
        if (_isShuffling)
            return;
        if (GameData.GetInt("status") == RunningStatus)
            ConfirmReset(Localization.Get("notice_abandon_challenge_1"),
                () => Activities.ReqSelectChallenger(GameData.GetString("target"), CreateCallback(ShowCards)));
        else
            Activities.ReqPairMatchActionStart(CreateCallback(() => StartRoutine(ShuffleCards())));
    }

    private IEnumerator ShuffleCards()
    {
        _isShuffling = true;
        ThemeViews.PlaySound("sound_shuffle");
        var middle = xSubObject("pile").Transform.Position;
        foreach (var card in _cards)
        {
            card.GotoState(UIBumpCard.State.CLOSING);
            Tween.Position(card.Object, middle, MoveSeconds);
        }
        yield return Wait.Seconds(MoveSeconds);
        _cards.ForEach(static card => card.Transform.LocalEulerAngles = new Vector3(0, 0, FanAngle * card.index));
        yield return Wait.Seconds(1);
        foreach (var card in _cards)
        {
            card.Transform.LocalEulerAngles = Vector3.Zero;
            Tween.LocalPosition(card.Object, Vector3.Zero, MoveSeconds);
        }
        yield return Wait.Seconds(MoveSeconds);
        ShowCards();
    }

    private void OnCardClick(UIBumpCard card)
    {
        if (_isShuffling || card.state == UIBumpCard.State.OPENING || _openedThisTurn.Count >= 2)
            return;
        var isFree = IsFree || Activities.HasBeenOpenedByIndex(card.index);
        ThemeViews.ConfirmPrice(isFree ? 0 : Cost, ZubShopController.EUseDiamondTipFlag.PAIR_BUMP, () => Open(card));
    }

    private void Open(UIBumpCard card)
    {
        var openedThisTurn = _openedThisTurn;
        openedThisTurn.Add(card.index);
        card.state = UIBumpCard.State.OPENING;
        Activities.ReqPairMatchActionOpenCard(card.index, new XUIEventCallback(this, reply =>
        {
            if (openedThisTurn != _openedThisTurn)
                return;
            UpdateNextPrice();
            card.UpdateView(reply.GetString("curCardId"));
            card.GotoState(UIBumpCard.State.OPENING,
                openedThisTurn.IndexOf(card.index) == 1 ? () => StartRoutine(EndTurn(reply)) : null);
        }), failed: () =>
        {
            openedThisTurn.Remove(card.index);
            card.state = UIBumpCard.State.CLOSING;
        });
    }

    private IEnumerator EndTurn(JsonTree reply)
    {
        yield return Wait.Seconds(1);
        if (reply.GetInt("isPair") == 1)
        {
            _openedThisTurn.ForEach(position => _cards[position].PlayBlastAni());
            Player.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            ThemeViews.PlaySound("sound_success_match");
        }
        else
        {
            _openedThisTurn.ForEach(position => _cards[position].GotoState(UIBumpCard.State.CLOSING));
        }
        _openedThisTurn.Clear();
    }
}
