namespace Movra.Game;

/// <summary>
/// The astrologer's prize wheel, and the tarot game that one of its prizes starts. Opens as a page below the tabs of
/// <see cref="UIWelfareActivity"/>.
/// </summary>
public class UIDivination : EventScreen
{
    public const string Screen = "DivinationUI";

    private const string WheelStone = "DIVINE1", CardStone = "DIVINE2";
    private const int TarotType = 2;

    private readonly List<UITarotItem> m_tarots = [];
    private JsonTree _divination = JsonTree.Empty;
    private bool _isDrawing;

    public UIDivination() => AttachToHub(UIWelfareActivity.Screen);

    private bool IsTarot => _divination.GetInt("type") == TarotType;

    private bool IsSpinFree => !ZubActivityController.IsToday(_divination.GetInt("d_f"));

    private JsonTree DrawnCards => GetDrawnCards(_divination);

    private int NextCardPrice => (1 << DrawnCards.Count) / 2;

    private bool AreAllCardsDrawn => DrawnCards.Count == m_tarots.Count;

    private XPrizeWheel PrizeWheel => xWidget<XPrizeWheel>("AstrologyInfo");

    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI(Screen, msg);

    /// <summary>
    /// Whether the card at a position is one of the two mystery cards, which stay hidden until they are drawn.
    /// </summary>
    public static bool IsMystery(int position, int cardCount) => position >= cardCount - 3 && position < cardCount - 1;

    /// <summary>Returns the possible rewards of the mystery card at a position.</summary>
    public static List<ID_Count> GetMysticalReward(int id) =>
        [.. Table("lottery_game_list").SubTrees().Where(card => card.Row.GetInt("id") == id)
            .SelectMany(static card => card.Row.Goods("reward").Take(1))];

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("divination");
        UpdateView(e.ps);
        OnResync(() => Activities.UpdateDivinationView(WhileOpen(view =>
        {
            if (!_isDrawing && !xSubObject("TransparencyMask").ActiveSelf)
                UpdateView(view);
        })));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateResources, BagPath);
        Listen(ZubActivityController.NewDay, UpdateResources);
        OnTap("TurnBtn", RequestSpin);
        OnTap("AddBtn", () => BuyStones(1));
        OnTap("StartBtn", Shuffle);
        OnTap("RecordBtn",
            () => UIDivinationRecord.Show(
                JsonTree.Create("poker", _divination.GetStringList("poker"), "ids", DrawnCards)));
        OnTap("FinshBtn", () =>
        {
            if (AreAllCardsDrawn)
                Finish();
            else
                ShowConfirm(Text("Divine_play_event13"), "word_ok", Finish, "word_prompt");
        });

        void Finish() => Activities.TarotFinsh(WhileOpen(UpdateView));
    }

    /// <summary>
    /// Returns the drawn cards by position. If the server sends a list, its first element is the card at position 0.
    /// </summary>
    private static JsonTree GetDrawnCards(JsonTree data)
    {
        var drawn = new JsonTree();
        foreach (var entry in data.GetObjectList("ids"))
        {
            if (entry is JsonTree cards)
                drawn.Merge(cards);
            else if (entry is IList { Count: > 0 } list)
                drawn["0"] = list[0];
        }
        return drawn;
    }

    private static string FormatCost(int stones, string stone) =>
        (Items.GetItemCount(stone) < stones ? "[BB0303]" : "") + stones;

    private void UpdateView(JsonTree reply)
    {
        _divination = reply;
        _isDrawing = false;
        SetActive("TransparencyMask", false);
        xSubObject("MiddleInfo").ShowOnly(IsTarot ? "DivinationInfo" : "AstrologyInfo");
        if (IsTarot)
        {
            ShowTarotCards();
        }
        else
        {
            SetText("PromptDes", Text("Divine_play_event3"));
            PrizeWheel.Show(reply.GetStringList("turntable")
                .SelectMany(static prize => Table("lottery", prize).Goods("reward").Take(1)));
        }
        UpdateResources();
    }

    private void UpdateResources()
    {
        var stone = IsTarot ? CardStone : WheelStone;
        xWidget<Sprite>("CoinIcon").SetSpriteName(stone);
        SetText("ResInfo/num", Items.GetItemCount(stone));
        SetActive("TurnBtn/Free", IsSpinFree);
        SetActive("AstrologyStoneInfo", !IsSpinFree);
        SetText("AstrologyStoneInfo/Num", FormatCost(1, WheelStone));
        foreach (var (i, card) in m_tarots.Index())
            if (IsTarot && DrawnCards.Count > 0 && !DrawnCards.ContainsKey($"{i}"))
                card.ShowBack(FormatCost(NextCardPrice, CardStone));
    }

    private void BuyStones(int count) =>
        UIBuyItems.ShowUI(IsTarot ? CardStone : WheelStone, count, WhileOpen(_ => UpdateResources()), default);

    private void RequestSpin()
    {
        if (!IsSpinFree && Items.GetItemCount(WheelStone) < 1)
        {
            ShowMessage("no_enough_item");
            BuyStones(1);
            return;
        }
        SetActive("TransparencyMask", true);
        Activities.TurntableLottery(
            new XUIEventCallback(null, reply => StartPrizeAnimation(
                () => Spin(reply),
                () => Items.FlowAddItem(reply.GetInt("tarot") == 1 ? [] : reply.GetSubJsonTreeList("syncItem")))),
            () => SetActive("TransparencyMask", false));
    }

    private void Spin(JsonTree reply)
    {
        var slot = _divination.GetStringList("turntable").IndexOf(reply.GetString("id"));
        _divination["d_f"] = reply.GetInt("d_f");
        UpdateResources();
        PrizeWheel.Spin(slot).Then(() =>
        {
            SetActive("TransparencyMask", false);
            PrizeWheel.ShowGetItemFx(slot);
            EndPrizeAnimation();
            if (reply.GetInt("tarot") == 1)
                UpdateView(reply);
        });
    }

    private void ShowTarotCards()
    {
        var cards = _divination.GetStringList("poker");
        var drawn = DrawnCards;
        m_tarots.Clear();
        List("TarotInfo").Fill(cards.Index(), (slot, card) =>
        {
            var tarot = new UITarotItem(slot);
            var i = card.Index;
            m_tarots.Add(tarot);
            tarot.Reset();
            if (drawn.ContainsKey($"{i}"))
            {
                tarot.ShowForward(Table("lottery_game_list", drawn.GetString($"{i}")));
            }
            else if (drawn.Count > 0)
            {
                slot.SetListener(() => DrawCard(tarot, i));
            }
            else if (IsMystery(i, cards.Count))
            {
                tarot.ShowForward(null);
                slot.SetListener(() => UISpecialReward.ShowUI(GetMysticalReward(i), null));
            }
            else
            {
                tarot.ShowForward(Table("lottery_game_list", card.Item));
            }
        });
        UpdateTarotButtons(drawn.Count > 0);
    }

    private void UpdateTarotButtons(bool isRunning)
    {
        SetActive("StartBtn", !isRunning);
        SetActive("FinshBtn", isRunning);
        SetActive("RecordBtn", isRunning);
        SetText("PromptDes", !isRunning ? "" : Text(AreAllCardsDrawn ? "Divine_play_event9" : "Divine_play_event7"));
    }

    private void Shuffle()
    {
        UpdateTarotButtons(true);
        foreach (var (i, tarot) in m_tarots.Index())
        {
            tarot.Reset();
            tarot.ShuffleTween(m_tarots[m_tarots.Count / 2].Root.GetPosition(),
                () => tarot.Root.SetListener(() => DrawCard(tarot, i)));
        }
    }

    private void DrawCard(UITarotItem tarot, int index)
    {
        if (_isDrawing)
            return;
        if (NextCardPrice - Items.GetItemCount(CardStone) is > 0 and var missing)
        {
            ShowMessage("no_enough_item");
            BuyStones(Math.Min(missing, Table("item_sell", CardStone).GetInt("D_num_limit")));
            return;
        }
        _isDrawing = true;
        Activities.TarotLottery(index, WhileOpen(reply =>
        {
            _isDrawing = false;
            _divination["ids"] = reply.GetObject("ids");
            tarot.Root.SetListener(null);
            UpdateTarotButtons(true);
            UpdateResources();
            tarot.FlipItemTween(
                () => tarot.ShowForward(Table("lottery_game_list", reply.GetString("id"))),
                () => Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem")), showFlipEffect: true);
        }), () => _isDrawing = false);
    }
}
