namespace Movra.Game;

// Rewards for the time online, VIP gifts, month cards and the surprise boxes.
public partial class ZubActivityController
{
    private const string RewardsPath = "ViewAccumulateReward", OnlineRewardPath = RewardsPath + ".online_reward";

    /// <summary>The types of rewards for <see cref="TakeRewards"/>.</summary>
    public const int OnlineReward = 1, LoginReward = 2, LevelReward = 3, FirstCard = 4, OtherCard = 5;

    private static readonly int[] s_staminaWindows = [1, 2];

    private int randomBoxVip;

    public static bool IsCardClaimable(JsonTree card) =>
        Now < card.GetInt("end_time") && card.GetInt("next_time") == 0 && card.GetInt("is_get") == 0;

    /// <summary>Redeems a gift code.</summary>
    public void ActivateSerialNumber(int type, string code, UIEventCallback? cb) =>
        Request("FeedAction.activateSerialNumber", cb, "type", type, "code", code);

    /// <summary>Requests the data of the diamond factory.</summary>
    public void FriendAction(UIEventCallback? cb) => Request("FriendAction.dimondView", cb);

    public void ViewAccumulateReward(XUIEventCallback? cb) =>
        Send("FeedAction.ViewAccumulateReward", new JsonTree(), ToCallback(cb), reply =>
            SetStored(RewardsPath, reply));

    public void TakeRewards(int type, UIEventCallback? cb, string paymentId = "")
    {
        var form = paymentId.Length > 0
            ? JsonTree.Create("type", type, "pay_id", paymentId)
            : JsonTree.Create("type", type);
        Send("FeedAction.getAccumulateReward", form, cb, reply =>
        {
            AddRewardData(reply.GetSubJsonTree("item_list"));
            var (id, next) = (reply.GetInt("id"), reply.GetInt("next_time"));
            (string Path, int Value)[] changes = type switch
            {
                OnlineReward => [($"online_reward.list.{id - 1}.get", 0), ($"online_reward.list.{id}.get", 2),
                    ("online_reward.id", id),
                    ("online_reward.last_time", reply.GetInt("last_time"))],
                LoginReward => [($"seven_day.list.{id}.get", 0), ("seven_day.id", id), ("seven_day.next_time", next)],
                LevelReward => [($"lgu_award.list.{id}.get", 3)],
                FirstCard => [("month_card.next_time", next)],
                OtherCard => [("month_card2.next_time", next)],
                _ => [],
            };
            foreach (var (path, value) in changes)
                SetStored($"{RewardsPath}.{path}", value);
            if (type != OnlineReward)
                return;
            Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.ONLINE_REWARD, 1);
            CheckRechargeRed();
        });
    }

    public void VipGiftView(XUIEventCallback? cb) => Request("FeedAction.vipLevelGiftView", ToCallback(cb));

    public void GetVipGift(int index, UIEventCallback? cb) =>
        Send("FeedAction.getVipGift", JsonTree.Create("index", index), cb, reply =>
        {
            Store.SetInt($"vipLevelGift.list.{index}.fn", Claimed);
            AddRewardData(reply.GetSubJsonTree("item_list"));
        });

    /// <summary>The daily time windows in which free stamina can be claimed.</summary>
    public IEnumerable<(TimeSpan Start, TimeSpan End)> StaminaHours => s_staminaWindows.Select(window => (
        TimeSpan.FromSeconds(Store.GetInt($"daily_stamina_time.s{window}")),
        TimeSpan.FromSeconds(Store.GetInt($"daily_stamina_time.e{window}"))));

    /// <summary>Whether free stamina can be claimed now.</summary>
    public bool CanClaimStamina =>
        TimeMgr.instance.GetServerLocalTime().TimeOfDay is var now && StaminaHours.Zip(s_staminaWindows)
            .Any(window => window.First.Start <= now && now < window.First.End
                && Store.GetInt($"daily_stamina.{window.Second}") != Claimed);

    public void GetDailyStamina(UIEventCallback? cb) => Send("FeedAction.getDailyStamina", new JsonTree(), cb, reply =>
    {
        UIMgr.instance.ShowMessage("POWERGIVING_tips1");
        AddStaminaData(reply);
        Object.GetMainActorController().SetStamina(
            reply.GetInt("stamina"), reply.GetInt("re_st", Store.GetInt("re_st")));
    });

    /// <summary>
    /// Marks the free stamina of a time window as claimed. The reply doesn't name the window, so this picks the first
    /// window that hasn't ended.
    /// </summary>
    public void AddStaminaData(JsonTree data)
    {
        var times = data.SubTree("daily_stamina_time");
        SetStored("daily_stamina_time", times.Clone());
        if (Array.Find(s_staminaWindows,
            window => times.GetInt($"e{window}") >= times.GetInt("now_local_time")) is > 0 and var claimedWindow)
            SetStored($"daily_stamina.{claimedWindow}", Claimed);
    }

    /// <summary>
    /// Adds items to the bag and shows them. Only needed for replies that don't update the bag by themselves.
    /// </summary>
    public void AddRewardData(JsonTree? itemList)
    {
        AddToBag(itemList ?? JsonTree.Empty);
        UITaskReward.ShowGetRewardsFlowToTopLeft(itemList, null, null);
    }

    public void CheckVipGiftRedPoint() => RedPoints.SetHandleState(
        "gather.vip_gift",
        GetStored("vipLevelGift.list").SubTrees()
            .Any(gift => gift.Row.GetInt("fn") != Claimed && gift.Key.AsNumber() <= VipLevel));

    public bool CheckAllMonthCardRedPoint()
    {
        // Checks all cards instead of stopping at the first match, because each check also updates the badge of its
        // card.
        var isAnyDue =
            GetStored(RewardsPath + ".month_card_list").GetKeys().FindAll(CheckMonthCardRedPoint).Count > 0;
        RedPoints.SetHandleState("gather.AllMonthCard", isAnyDue);
        return isAnyDue;
    }

    public bool CheckMonthCardRedPoint(string paymentId)
    {
        var isDue = IsCardClaimable(GetStored($"{RewardsPath}.month_card_list.{paymentId}"));
        RedPoints.SetHandleState("gather.MonthCard." + paymentId, isDue);
        if (isDue)
            RedPoints.SetHandleState("gather.AllMonthCard", true);
        return isDue;
    }

    /// <summary>Updates the badge of the reward for the time online.</summary>
    public void CheckRechargeRed()
    {
        var reward = GetStored(OnlineRewardPath);
        var isDue = reward.GetInt($"list.{reward.GetInt("id")}.get") == 1;
        if (!isDue && reward.GetInt("last_time") is > 0 and var seconds)
            TimerMgr.instance.SetDelayTimer(this, "OnlineState", seconds, OnlineState);
        RedPoints.SetHandleState("Recharge", isDue);
    }

    /// <summary>Makes the reward for the time online claimable. Called when the required time has passed.</summary>
    public void OnlineState()
    {
        SetStored($"{OnlineRewardPath}.list.{Store.GetInt(OnlineRewardPath + ".id")}.get", 1);
        CheckRechargeRed();
        Object.FireEvent("update_recharge_red", null);
    }

    public void CheckLordLvRedPoint() =>
        RedPoints.SetHandleState("gather.lord_lv", GetStored(RewardsPath + ".lgu_award.list").SubTrees()
            .Any(award => award.Row.GetInt("get") != 3 && Store.GetInt("lord.lv") >= award.Row.GetInt("condition")));

    public void CheckLoginSeventDayRedPoint()
    {
        var logins = GetStored(RewardsPath + ".seven_day");
        var isDue = logins.SubTree("list").SubTrees().Any(static day => day.Row.GetInt("get") == 1);
        RedPoints.SetHandleState("gather.LoginSevent", isDue);
        if (!isDue && logins.GetInt("next_time") is > 0 and var seconds)
            DelayCall(seconds, _ => SevenDayState());
    }

    /// <summary>Makes the next reward for login days claimable. Called when its waiting time has passed.</summary>
    public void SevenDayState() =>
        SetStored($"{RewardsPath}.seven_day.list.{Store.GetInt(RewardsPath + ".seven_day.id") + 1}.get",
            1);

    public void RandomBoxView(XUIEventCallback? cb) =>
        Send("FeedAction.randGift", new JsonTree(), ToCallback(cb), reply =>
    {
        SetStored("rand_gift_data", reply.GetSubJsonTree("rand_gift_data"));
        RandomBoxCountDown();
    });

    /// <summary>
    /// Updates the surprise boxes on offer. They depend on the player's VIP level at the time of the update.
    /// </summary>
    public void RandomBoxRefresh()
    {
        randomBoxVip = VipLevel;
        RandomBoxCountDown();
    }

    /// <summary>Starts the timer for the next update of the surprise boxes.</summary>
    public void RandomBoxCountDown()
    {
        if (Store.GetInt("rand_gift_data.last_time") is > 0 and var seconds)
            TimerMgr.instance.SetDelayTimer(this, "RandomBoxRefresh", seconds, RandomBoxRefresh);
    }

    public bool CheckRandomBox() =>
        !GetStored("rand_gift_data").IsEmpty && IsUnlocked("RANDOM_CHEST") && GetRandomItems().Count > 0;

    public List<JsonTree> GetRandomItems() => [.. Table("payment_pc_h5").SubTrees()
        .Where(pack =>
            pack.Row.GetString("type") == "random" && Store.GetInt("rand_gift_data.box_list." + pack.Key) != 1
                && pack.Row.GetInt("need_svip_lv_min") <= randomBoxVip
                && randomBoxVip <= pack.Row.GetInt("need_svip_lv_max"))
        .Select(static pack =>
        {
            var copy = pack.Row.Clone();
            copy["id"] = pack.Key;
            return copy;
        })];

    private void WatchGifts()
    {
        Listen("vipLevelGift", CheckVipGiftRedPoint);
        Listen("user_info.vip_lv", CheckVipGiftRedPoint);
        Listen(RewardsPath + ".month_card_list", () => CheckAllMonthCardRedPoint());
        Watch(RewardsPath, CheckRechargeRed);
        RandomBoxRefresh();
        DayBegan += () =>
        {
            Store.SetObject("daily_stamina", null);
            ViewAccumulateReward(null);
            RandomBoxView(new XUIEventCallback(this, _ => RandomBoxRefresh()));
        };
    }

    private void AddToBag(JsonTree goods)
    {
        foreach (var item in JsonTree.ToID_CountArray(goods))
            Items.AddItemData(item.id, item.count);
    }
}
