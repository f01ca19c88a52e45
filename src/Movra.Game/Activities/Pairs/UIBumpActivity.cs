namespace Movra.Game;

/// <summary>
/// The game of pairs: the player chooses a challenger, sees the cards, and turns them two at a time once they are
/// dealt.
/// </summary>
public class UIBumpActivity : XUIBehaviour
{
    private const int Running = 2;
    private const float DealSeconds = 0.5f, FanAngle = -3;

    private readonly List<UIBumpCard> _cards = [];

    /// <summary>The cards that are open in this turn.</summary>
    private List<int> _turn = [];

    private bool _isDealing;
    private string _chosen = "";

    public enum State
    {
        SELECT,
        CARD_SHOWING,
        PLAYING,
    }

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubActivityController Activities => Player.GetZubActivityController();

    private static JsonTree View => Activities.GetPairMatchData() ?? JsonTree.Empty;

    private static int Cost => ConfigManager.Table("kelda_rule").GetInt("pair_cost");

    /// <summary>
    /// Whether the next new card is. Those on their way count too, or it could cost something unasked.
    /// </summary>
    private bool IsFree =>
        View.GetIntList("hasOpenIndex").Union(_turn).Count() < ConfigManager.Table("kelda_rule").GetInt("pair_free");

    private bool IsNeedReset => View.GetString("target") is { Length: > 0 } target && target != _chosen;

    public void UpdateView()
    {
        SetState(State.SELECT);
        var heroes = View.GetStringList("targetList");
        _chosen = heroes.Contains(View.GetString("target")) ? View.GetString("target") : heroes.FirstOrDefault("");
        UpdateBumpSelectState();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.OnTap("btn_back", UpdateView);
        Object.OnTap("btn_reward", UIBumpRewardPool.ShowUI);
    }

    private static string NameOf(string hero) => Localization.Get(ConfigManager.Row("hero", hero).GetString("name"));

    private static void AskToGiveUp(string question, StdCallbackFunc agreed)
    {
        if (View.GetInt("resetNum") < 1)
            UIMgr.instance.ShowMessage("msg_no_chance");
        else
            UIMgr.instance.ShowOKCancelCloseMessageBox(question, agreed, null);
    }

    private XUIEventCallback Then(Action next) => new(this, _ => next());

    private void SetState(State state)
    {
        Object.ShowOnly(state == State.SELECT ? "select_state" : "play_state");
        if (state != State.SELECT)
            UpdateBumpPlayState();
    }

    private void UpdateBumpSelectState()
    {
        var isRunning = View.GetInt("status") != 0 && !IsNeedReset;
        Object.List("challengers").Fill(View.GetStringList("targetList"), (cell, hero) =>
        {
            cell.GetWidget<Picture>("head").Image = ConfigManager.Row("hero", hero).GetString("icon");
            cell.SetText("name", NameOf(hero));
            cell.SetActive("selected", hero == _chosen);
            cell.SetListener(() =>
            {
                _chosen = hero;
                UpdateBumpSelectState();
            });
        });
        Object.SetText("versus", Localization.Format("Lineup_pk", NameOf(_chosen)));
        Object.SetText("chances", Localization.Get("chance_reset") + View.GetInt("resetNum"));
        Object.ShowActionButton("btn_select", isRunning ? "btn_lvse" : "btn_lanse",
            Localization.Get(IsNeedReset ? "word_reset" : isRunning ? "word_continue" : "word_gI"), Select);
    }

    private void Select()
    {
        if (IsNeedReset)
            AskToGiveUp(Localization.Format("notice_abandon_challenge_2", NameOf(_chosen)),
                () => Activities.ReqPairMatchActionReset(Then(UpdateBumpSelectState)));
        else if (View.GetInt("status") is not 0 and var status)
            SetState(status == 1 ? State.CARD_SHOWING : State.PLAYING);
        else
            Activities.ReqSelectChallenger(_chosen, Then(() => SetState(State.CARD_SHOWING)));
    }

    private void UpdateBumpPlayState()
    {
        StopAllRoutines();
        (_isDealing, _turn) = (false, Activities.GetLastOpenedIndex());
        _cards.Clear();
        Object.List("cards").Fill(View.GetIntList("show"), (cell, id) =>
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
        UpdatRes();
        var isRunning = View.GetInt("status") == Running;
        Object.SetText("reset_count", Localization.Get("chance_reset") + View.GetInt("resetNum"));
        Object.ShowActionButton(
            "btn_play", isRunning ? "btn_lanse" : "btn_lvse", Localization.Get(isRunning ? "word_reset" : "word_begin"),
            StartOrReset);
    }

    private void UpdatRes() => Object.SetText("next_price/Label", IsFree ? 0 : Cost);

    private void StartOrReset()
    {
        if (View.GetInt("status") == Running)
            AskToGiveUp(Localization.Get("notice_abandon_challenge_1"),
                () => Activities.ReqSelectChallenger(View.GetString("target"), Then(UpdateBumpPlayState)));
        else
            Activities.ReqPairMatchActionStart(Then(() => StartRoutine(Dealing())));
    }

    private IEnumerator Dealing()
    {
        _isDealing = true;
        ThemeViews.Play("sound_shuffle");
        var middle = xSubObject("pile").Transform.Position;
        foreach (var card in _cards)
        {
            card.GotoState(UIBumpCard.State.CLOSING);
            Tween.Position(card.Object, middle, DealSeconds);
        }
        yield return Wait.Seconds(DealSeconds);
        _cards.ForEach(static card => card.Transform.LocalEulerAngles = new Vector3(0, 0, FanAngle * card.index));
        yield return Wait.Seconds(1);
        foreach (var card in _cards)
        {
            card.Transform.LocalEulerAngles = Vector3.Zero;
            Tween.LocalPosition(card.Object, Vector3.Zero, DealSeconds);
        }
        yield return Wait.Seconds(DealSeconds);
        UpdateBumpPlayState();
    }

    private void OnCardClick(UIBumpCard card)
    {
        if (_isDealing || card.state == UIBumpCard.State.OPENING || _turn.Count >= 2)
            return;
        var isFree = IsFree || Activities.HasBeenOpenedByIndex(card.index);
        ThemeViews.Spend(isFree ? 0 : Cost, ZubShopController.EUseDiamondTipFlag.PAIR_BUMP, () => Open(card));
    }

    private void Open(UIBumpCard card)
    {
        var turn = _turn;
        turn.Add(card.index);
        card.state = UIBumpCard.State.OPENING;
        Activities.ReqPairMatchActionOpenCard(card.index, new XUIEventCallback(this, reply =>
        {
            if (turn != _turn)
                return;
            UpdatRes();
            card.UpdateView(reply.GetString("curCardId"));
            card.GotoState(UIBumpCard.State.OPENING,
                turn.IndexOf(card.index) == 1 ? () => StartRoutine(EndTurn(reply)) : null);
        }), failed: () =>
        {
            turn.Remove(card.index);
            card.state = UIBumpCard.State.CLOSING;
        });
    }

    private IEnumerator EndTurn(JsonTree reply)
    {
        yield return Wait.Seconds(1);
        if (reply.GetInt("isPair") == 1)
        {
            _turn.ForEach(position => _cards[position].PlayBlastAni());
            Player.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            ThemeViews.Play("sound_success_match");
        }
        else
        {
            _turn.ForEach(position => _cards[position].GotoState(UIBumpCard.State.CLOSING));
        }
        _turn.Clear();
    }
}
