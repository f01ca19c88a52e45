namespace Movra.Server;

// Events, and rewards that are always available.
internal sealed partial class FeedAction
{
    private const int MaxCount = 999, OnlineRewardType = 1;

    public void dailyActivity() => Reply.Merge(PeriodEvents.View(Player));

    public void getDailyReward() => PeriodEvents.Claim(RewardedPlayer, Form.Id("activityId"), Form.Int("index"));

    public void luckyWheelLottery() => PeriodEvents.SpinWheel(RewardedPlayer, Form.Int("num", 1, 5), Reply);

    public void getNoobReward() => Celebration.ClaimGift(RewardedPlayer, Form.Id("index"));

    public void getCelebrationRewrad() =>
        Celebration.ClaimGoal(RewardedPlayer, Form.Int("type", 1, 3), Form.Id("index"));

    public void gemLotteryView() => Reply.Merge(Celebration.LotteryView(Player));

    public void gemLotteryDraw() => Reply["id"] = Celebration.Draw(RewardedPlayer);

    public void vipLevelGiftView() => Reply.Merge(Welfare.VipGifts(Player));

    public void getVipGift() => Reply["item_list"] = Welfare.ClaimVipGift(Player, Form.Int("index"));

    public void ViewAccumulateReward() => Reply.Merge(Welfare.OnlineRewardsAndCards(Player));

    public void getAccumulateReward()
    {
        if (Form.Int("type") == OnlineRewardType)
            Welfare.ClaimOnlineReward(Player, Reply);
        else
            Welfare.ClaimCard(Player, Form.Id("pay_id"), Reply);
    }

    public void getDailyStamina() => Welfare.ClaimMeal(Player, Reply);

    public void randGift() => Reply["rand_gift_data"] = Welfare.SurpriseBoxes(Player);

    public void getGrowthFundReward() => Welfare.ClaimGrowth(RewardedPlayer, Form.Id("index"));

    public void financialFundView() => Reply.Merge(Welfare.Savings(Player));

    public void buyFund() => Welfare.Invest(Player, Form.Id("id"), Form.Int("principal"));

    public void getFundReward() => Welfare.WithdrawSavings(RewardedPlayer);

    public void divineInfo() => Reply.Merge(Divination.View(Player));

    public void divineLottery() => Reply.Merge(Divination.Spin(RewardedPlayer));

    public void divineDraw() => Reply.Merge(Divination.Draw(RewardedPlayer, Form.Int("idx", 0, MaxCount)));

    public void divineAbort()
    {
        Divination.EndTarot(Player);
        divineInfo();
    }

    public void themeActivity() => Reply.Merge(Themes.View(Player));

    public void getThemeReward() => Themes.Claim(RewardedPlayer, Form.Id("type"), Form.Id("index"));

    public void themeShopping() =>
        Themes.Buy(RewardedPlayer, Form.Id("type"), Form.Id("index"), Form.Int("num", 1, MaxCount));

    public void getJiemiReward() => PhysicsPuzzle.Claim(Player, Form.Id("index"));

    /// <summary>
    /// Gives the gift for the first purchase. If the player already has the hero in it, he gets soul stones instead.
    /// </summary>
    public void getFirstPayReward()
    {
        var gift = Tables["payment_first_giving"];
        Player.Data.MarkTaken("first_pay_gift", Player.Data.ContainsKey("first_pay_gift"));
        foreach (var (_, row) in gift["reward"].Members().Where(static row => row.Key != "0"))
            Player.GainSilently(row);
        var hero = gift.At("reward.0").Amounts().First().Id;
        var isOwned = Player.Data.At("heroView.had." + hero) != null;
        Reply["to_soul"] = isOwned;
        if (isOwned)
            Player.ChangeGoodsSilently(hero + "S", gift.Long("to_ss_num"));
        else
            Player.Gain(gift.At("reward.0"));
    }

    /// <summary>
    /// The player. Reading this property also makes the reply list gained currencies, such as diamonds, among the
    /// items.
    /// </summary>
    private Player RewardedPlayer
    {
        get
        {
            ListsCurrenciesAsItems = true;
            return Player;
        }
    }
}
