/*
 * Presents the rewards of a draw and credits none of them. Draw and RepeatLottery both lead to
 * UpdateUI, which hides the previous cards, arranges new ones and schedules the deal, the flips
 * and finally EndDeal on m_timeSeq. Up to ten cards use the fixed slots of "rewardPanel"; larger
 * draws use BatchList. A hero pauses the sequence until the callback of UIShowLotteryHero resumes
 * it. An active "BtnInfo" marks the end of the deal, and OnEscape relies on that.
 */
using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// Deals the visible cards of a draw face down, then turns them over one by one. Pauses at each hero to present it.
/// </summary>
public class UIShowLotteryRewards : ShopScreen
{
    private const int SlotCount = 10, Columns = 4, Gap = 18;
    private const float FirstDealDelay = 0.05f, DealInterval = 0.25f, FlipInterval = 0.2f, HalfFlipDuration = 0.1f,
        SingleCardScale = 1.8f;

    /// <summary>
    /// The place of the first slot when several cards are shown. It has to be restored, because a
    /// single card moves that slot to the centre.
    /// </summary>
    private static readonly Vector3 s_firstCardPosition = new(-150, 224, 0);

    private LotteryKind m_type;
    private JsonTree rewardsCfg = JsonTree.Empty;
    private TimeSequence m_timeSeq = null!;
    private List<SceneObject> m_cards = [];

    /// <summary>
    /// A single draw repeats as it is. A multiple draw is chosen again from what the player owns
    /// now, so after a draw of type 8 the next one can be 7 or 4.
    /// </summary>
    private LotteryKind nextType => m_type.IsSingle ? m_type : LotteryKind.LargestAffordable(m_type.IsAdvanced);

    private ScrollView Scroll => xWidget<ScrollView>("ItemScrollPanel");

    private XList BatchList => xWidget<XList>("publot");

    public static void Show(int type, JsonTree rewards)
    {
        Log.Info($"drawn by kind {type}: {rewards}");
        UIMgr.instance.ShowUI("ShowLotteryRewardsUI", JsonTree.Create("type", type, "rewards", rewards));
    }

    /// <summary>Shows a sample draw with two heroes.</summary>
    public override IEnumerator Test()
    {
        // Splits the pool into heroes and other prizes. Two heroes and up to 24 others can give 26
        // cards, more than the fixed slots hold, so the sample can show the batch layout.
        var prizes = Row("f_lottery_list", "3").SubTrees()
            .Select(static entry => GetCounts(entry.Row.GetSubJsonTree("item"))[0])
            .ToLookup(static prize => Table("hero").ContainsKey(prize.Id));
        var rewards = new JsonTree();
        foreach (var (id, count) in prizes[true].Take(2).Concat(prizes[false].Take(24)))
            rewards[$"{rewards.Count + 1}"] = JsonTree.Create("id", id, "num", count,
                "hero_idu", Table("hero").ContainsKey(id) ? id : "");
        Show(8, rewards);
        yield break;
    }

    /// <summary>Whether the reward with the given key is a hero.</summary>
    public bool JudgeCurItemType(string name) => rewardsCfg.GetString(name + ".hero_idu").Length > 0;

    /// <summary>
    /// Closes the screen. While cards are still being dealt, turns them all over instead, so that the player sees them
    /// before he leaves.
    /// </summary>
    public override void OnEscape()
    {
        if (xSubObject("BtnInfo").ActiveSelf)
        {
            base.OnEscape();
            return;
        }
        // Drops the pending deals and flips, so heroes that aren't turned over yet get no
        // presentation. Running tweens are stopped separately below, and the scale is set because
        // a card that wasn't dealt yet is still at 0.
        m_timeSeq.Clear();
        foreach (var card in m_cards)
        {
            Tween.StopAll(card);
            card.SetScale(1);
            SetFaceUp(card, isUp: true);
        }
        EndDeal();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        HideCards();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_timeSeq = Object.CheckAddComponent<TimeSequence>();
        OnTap("Close", () =>
        {
            UIMgr.instance.OnEvent("PubLotteryUI", "UpdateUI");
            CloseUI();
        });
        OnTap("AgainBtn", RepeatLottery);
        xSubObject("Item1").SetListener(static () => UIFriendList.Show(null));
        xSubObject("Item2")
            .SetListener(static () => UIGetItem.Show("Item", LotteryKind.Single(true).CurrencyItem, null));
        RedrawOn(ShowCosts, BagPath);
    }

    protected override void Draw()
    {
        m_type = new LotteryKind(Args.GetInt("type"));
        UpdateUI(Args.GetSubJsonTree("rewards") ?? JsonTree.Empty);
    }

    /// <summary>
    /// Runs before each deal and on closing. Stopping the sequence and the tweens keeps actions
    /// meant for the old cards from touching slots that the next draw reuses.
    /// </summary>
    private void HideCards()
    {
        m_timeSeq.Clear();
        foreach (var slot in xSubObject("rewardPanel").GetSubObjects())
        {
            Tween.StopAll(slot);
            slot.SetActive(false);
        }
        BatchList.Clear();
        // Resets the scale, which is larger for a single card. Otherwise, the scroll view would start at the wrong
        // position.
        xSubObject("rewardPanel").SetScale(1);
        Scroll.ResetPosition();
    }

    private void UpdateUI(JsonTree rewards)
    {
        rewardsCfg = rewards;
        SetActive("BtnInfo", false);
        ShowCosts();
        HideCards();
        Scroll.Enabled = false;
        UIMgr.instance.PlaySound("sound/Lottery_Start", "Voice_Sound2");

        var keys = rewards.GetKeys();
        // Has to follow HideCards, which deactivates the slots and empties the batch list.
        var cards = m_cards = ArrangeCards(rewards.Count);
        // Cards beyond this count lie face up from the start, since they are out of view. With 26
        // cards and 16 visible, 16 are dealt and 10 are just shown.
        var faceDownCount =
            Math.Min(cards.Count, m_type.IsBatch ? Math.Max(SlotCount, CountVisibleCards(cards)) : SlotCount);
        // The flips begin after the last card has been dealt. For ten cards, the last deal starts
        // at 2.3 and takes 0.2, the first flip comes at 2.65, the last at 4.45, and EndDeal at
        // 4.65.
        var firstFlip = FirstDealDelay + faceDownCount * DealInterval + 0.1f;
        foreach (var (k, card) in cards.Index())
        {
            ShowFace(card, keys[k]);
            SetFaceUp(card, isUp: k >= faceDownCount);
            if (k >= faceDownCount)
                continue;
            card.SetScale(0);
            m_timeSeq.AddDelayedAction(FirstDealDelay + k * DealInterval, null,
                (_, _) => Tween.Scale(card, Vector3.One, 0.2f).Ease(Easing.OutBack));
            m_timeSeq.AddDelayedAction(firstFlip + k * FlipInterval, null, (_, _) => Flip(card, keys[k]));
        }
        m_timeSeq.AddDelayedAction(firstFlip + faceDownCount * FlipInterval, null, (_, _) => EndDeal());
        m_timeSeq.Begin();
    }

    private void EndDeal()
    {
        SetActive("BtnInfo", true);
        Scroll.Enabled = m_type.IsBatch;
    }

    /// <summary>
    /// Rounds up, so that a row that is only partly visible counts in full. A view height of 700
    /// and a row height of 180 with padding give 3.9, thus 4 rows or 16 cards.
    /// </summary>
    private int CountVisibleCards(List<SceneObject> cards) =>
        cards.Count == 0 ? 0
        : (int)MathF.Ceiling(
            Scroll.Panel.ViewSize.Y / (cards[0].Need<Widget>().Height + BatchList.y_padding)) * Columns;

    private List<SceneObject> ArrangeCards(int count)
    {
        var panel = xSubObject("rewardPanel");
        panel.SetActive(count <= SlotCount);
        if (count <= SlotCount)
        {
            List<SceneObject> slots = [.. panel.GetSubObjects().Take(count)];
            slots.ForEach(static slot => slot.SetActive(true));
            panel.SetScale(count == 1 ? SingleCardScale : 1);
            if (count > 0)
                slots[0].Transform.LocalPosition = count == 1 ? Vector3.Zero : s_firstCardPosition;
            return slots;
        }
        BatchList.Resize(count);
        // The grid layout comes first, because the loop below moves the cards of the last row out
        // of their columns.
        BatchList.Layout(true);
        var lastRowCount = count % Columns;
        for (var i = 0; i < lastRowCount; i++)
        {
            var card = BatchList[count - lastRowCount + i];
            // Centres an incomplete last row around 0. Two cards of width 100 span 2 * 118 - 18 =
            // 218, so they get x = 50 - 109 = -59 and 59. A full last row has a remainder of 0 and
            // stays as laid out.
            var x = card.Width / 2 - (lastRowCount * (card.Width + Gap) - Gap) / 2 + i * (card.Width + Gap);
            card.Transform.LocalPosition = card.Transform.LocalPosition with { X = x };
        }
        return [.. BatchList.Select(static card => card.Object)];
    }

    /// <summary>
    /// Fills in the whole face while the card is still covered; turning it over later only switches
    /// "Info" and "BackBg". The key has to exist in rewardsCfg.
    /// </summary>
    private void ShowFace(SceneObject card, string key)
    {
        var reward = rewardsCfg.GetSubJsonTree(key)!;
        var box = card.GetWidget<XZubViewBox>("vb");
        var id = reward.GetString("id");
        var isHero = JudgeCurItemType(key);
        if (isHero)
            box.SetHero(JsonTree.Create("id", reward.GetString("hero_idu"), "quality", reward.GetInt("quality")));
        else
            box.SetItem(id, reward.GetInt("num"));
        card.SetText("Name", isHero ? Text(Row("hero", id).GetString("name")) : ItemName(id));
        card.SetSprite("BackBg", m_type.IsAdvanced ? "image_gaojibeimian" : "image_putongbeimian");
        var isStone = Row("item", id).GetInt("type") == (int)ZUBITEM_TYPE.SOULSTONE;
        card.SetSprite("Face", isHero ? "card_gold" : isStone ? "card_purple" : "card_blue");
        card.SetActive("LightBorder", isHero || isStone);
    }

    private static void SetFaceUp(SceneObject card, bool isUp)
    {
        card.SetActive("Info", isUp);
        card.SetActive("BackBg", !isUp);
    }

    private void Flip(SceneObject card, string key)
    {
        UIMgr.instance.PlaySound("sound/Lottery_cards", "Voice_Sound2");
        if (JudgeCurItemType(key))
        {
            // Holds back the remaining flips and EndDeal while the hero is presented. The turn of
            // this card is started directly below and doesn't wait for the sequence.
            m_timeSeq.Pause();
            UIShowLotteryHero.Show(rewardsCfg.GetSubJsonTree(key)!, false, () =>
            {
                m_timeSeq.Resume();
                if (m_type.IsSingle)
                    CloseUI();
            }, false);
        }
        // Narrows the card to zero width, swaps its sides while nothing of it can be seen, and
        // widens it again.
        Tween.Scale(card, new Vector3(0, 1.1f, 1), HalfFlipDuration).Then(() =>
        {
            SetFaceUp(card, isUp: true);
            Tween.Scale(card, Vector3.One, HalfFlipDuration);
        });
    }

    private void ShowCosts()
    {
        var bar = xWidget<XTopResInfo>("TopResInfo");
        var points = LotteryKind.Single(false);
        var scrolls = LotteryKind.Single(true);
        bar.SetResIcon(ItemIcon(points.CurrencyItem), ItemIcon(scrolls.CurrencyItem), "D");
        bar.SetResValue(points.OwnedCurrency, scrolls.OwnedCurrency, Diamonds);
        nextType.ShowCost(xSubObject("AgainBtn"));
        SetText("AgainDesc", Text("pub_tenTimes", nextType.DrawCount));
    }

    private void RepeatLottery()
    {
        // Stored before the request, because UpdateUI takes the layout and the card backs from
        // m_type.
        var kind = m_type = nextType;
        if (kind.IsAffordable)
        {
            Player.Need<ZubLotteryController>().Lottery(
                kind.Type, WhileOpen(reply => UpdateUI(reply.GetSubJsonTree("reward") ?? JsonTree.Empty)));
            return;
        }
        // Offers just the missing amount, for example 7 if 3 of 10 are owned, and only for a
        // currency that is on sale. The message below follows in both cases.
        if (Table("item_sell").ContainsKey(kind.CurrencyItem))
            UIBuyItems.ShowUI(kind.CurrencyItem, kind.Cost - kind.OwnedCurrency, null, Vector3.Zero);
        ShowMessage($"{Text("msg_code_9")}[00FFFF]{ItemName(kind.CurrencyItem)}[-]");
    }
}
