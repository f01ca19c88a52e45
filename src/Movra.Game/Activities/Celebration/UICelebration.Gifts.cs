namespace Movra.Game;

// Two pages: the gifts for a new player's first login days, and the gem lottery.
public partial class UICelebration
{
    private const float PauseAfterSpin = 0.8f;

    private XPrizeWheel PrizeWheel => xWidget<XPrizeWheel>("GemLotteryInfo");

    private void ShowNoviceGifts()
    {
        var gifts = Table("payment_login_novice").SubTrees()
            .Where(static gift => Store.GetInt("noobView.state." + gift.Key) != 2).ToList();
        var days = Store.GetInt("noobView.login_days");
        SetText("PromptDes", Text("seven_task_46", $"[36A756]{days}[-]"));
        List("RewardInfo/list").Fill(gifts, (cell, gift) =>
        {
            cell.Name = gift.Key;
            cell.SetText("dayDesc", Text("Artword_tips3", gift.Row.GetInt("condition")));
            cell.ShowItem(gift.Row.GroupedGoods()[0]);
            cell.SetGuidePoint(days >= gift.Row.GetInt("condition"));
            cell.SetListener(() => SelectNoviceGift(gift.Row, gift.Key));
        });
        SetActive("ShowRewardInfo", gifts.Count > 0);
        if (gifts is [var (key, first), ..])
            SelectNoviceGift(first, key);
    }

    private void SelectNoviceGift(JsonTree gift, string key)
    {
        var (details, missingDays) =
            (xSubObject("ShowRewardInfo"), gift.GetInt("condition") - Store.GetInt("noobView.login_days"));
        foreach (var cell in List("RewardInfo/list"))
            cell.Object.SetActive("Select", cell.Name == key);
        details.SetText("Tip", Text("Artword_tips3", gift.GetInt("condition")) + Text("word_CanReceive"));
        details.ShowGoods("list", gift.GroupedGoods());
        details.StartCountdown("wait", missingDays == 1 ? ZubActivityController.SecondsToMidnight : 0);
        if (missingDays > 0)
        {
            details.ShowDisabledButton(missingDays > 1 ? Text("word_CountdownDay", missingDays) : "");
            return;
        }
        details.ShowClaimButton(() => Activities.GetNoobReward(
            key.AsNumber(), WhileOpen(_ => (Activities.NoobViewIsOpen() ? ReopenSelectedTab : (Action)CloseUI)())));
    }

    private void ShowGemLottery()
    {
        var lottery = Store.GetSubJsonTree("gemLotteryView") ?? JsonTree.Empty;
        var (boughtDiamonds, target, slots) =
            (lottery.GetInt("divine_num"), lottery.GetInt("divine_num_add"), lottery.GetSubJsonTreeList("config_list"));
        SetText("PromptDes", Text("theme_task_need_19", $"{target:N0}"));
        SetText("CurrentDiamondTitle",
            Text("divinaton_now") + (boughtDiamonds < target
                ? $"[B55006]{boughtDiamonds:N0}[-]/{target:N0}" : NumberFormat.Fraction(boughtDiamonds, target)));
        PrizeWheel.Show(slots.Select(static slot => slot.Goods("reward")[0]));
        Object.StartCountdown("clock", lottery.GetInt("end_time") - Now);
        OnTap("GotoPurchaseBtn", OpenRecharge);
        OnTap("ExtraRewardsBtn", () => UISpecialReward.ShowUI(slots.FirstOrDefault().SubTree("extra"), null));
        xSubObject("GemLotteryInfo").OnTap("TurnBtn", () =>
        {
            if (boughtDiamonds < target)
                ShowMessage("divination_but_failed");
            else
                Activities.GemLotteryDraw(new XUIEventCallback(null, draw => StartPrizeAnimation(
                    // Loads the lottery's next state before the wheel spins, because the page shows it after the spin.
                    () => Activities.GetGemLotteryView(
                        WhileOpen(_ => StartRoutine(SpinPrizeWheel(draw))), failed: EndPrizeAnimation),
                    () => ShowPrizes(ZubItemController.GetGains(draw.GetSubJsonTreeList("syncItem"))))));
        });
    }

    private IEnumerator SpinPrizeWheel(JsonTree draw)
    {
        SetActive("FullScreenBlock", true);
        yield return PrizeWheel.Spin(draw.GetInt("id") - 1);
        PrizeWheel.ShowGetItemFx(draw.GetInt("id") - 1);
        yield return Wait.Seconds(PauseAfterSpin);
        SetActive("FullScreenBlock", false);
        EndPrizeAnimation();
        if (Activities.GemLotteryIsOpen())
            ShowGemLottery();
        else
            CloseUI();
    }
}
