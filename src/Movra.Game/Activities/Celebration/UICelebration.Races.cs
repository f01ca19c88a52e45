namespace Movra.Game;

// The pages of the races for power, level, castle and purchases, with their goals, rewards and rankings.
public partial class UICelebration
{
    private const int m_rank_page_num = 50, PaymentRankRows = 20, MaxShownRank = 200;

    private static readonly (string Value, string Caption)[] s_scoreColumns =
        [("sword", "word_warLords"), ("lv", "news_activity_type_2"), ("cityLv", "news_activity_type_3"),
            ("pay_num", "activity_cumulativeValue")];

    public enum eCelebrationRankType
    {
        POWER = 1,
        LEVEL,
        CASTLE,
        PAYMENT,
    }

    /// <summary>The tabs of a race's page. Each value is also the name of its tab object.</summary>
    public enum EListType
    {
        target,
        reward,
        rank,
    }

    private int m_raceType;

    private SceneObject RankInfo => xSubObject("RankInfo");

    private void UpdateRankInfo(int type)
    {
        m_raceType = type;
        var tabs = RankInfo.GetWidget<UIToggleEx>("Toggle");
        var isPayment = type == (int)eCelebrationRankType.PAYMENT;
        var secondsLeft = Store.GetInt($"celebration.{type}.reward_time") - Now;
        RankInfo.SetActive("Toggle/target", !isPayment);
        RankInfo.SetText("Toggle/target/name", Text($"NewKingdom_Events_{(isPayment ? 1 : type)}"));
        RankInfo.SetText("Toggle/rank/name", Text($"NewKingdom_Ranking_{type}"));
        Object.RunClock("clock", secondsLeft, ReOpenCurTab);
        SetText("PromptDes", Text(secondsLeft > 0 ? $"race_slogan_{type}" : "notice_reward_news"));
        OnTap("DetailBtn", () => UITip.ShowTextTip(Text($"NewKingdom_Rules_{type}")));
        tabs.SetListener(() => ShowRaceTab(type, Enum.Parse<EListType>(tabs.currentTab!.Name)))
            .SetTab($"{(isPayment ? EListType.reward : EListType.target)}");
    }

    private void ShowRaceTab(int raceType, EListType type)
    {
        var view = xSubObject($"Container/{type}");
        xSubObject("Container").ShowOnly(view.Name);
        RankInfo.Need("Toggle/target").SetGuidePoint(RedPoints.IsNeedHandle($"celebration.rank.{raceType}"));
        if (type == EListType.target)
        {
            UpdateTargetList(raceType, view);
        }
        else if (type == EListType.reward)
        {
            view.List("list").ShowRankRewards(Table("celebration_rank", raceType));
        }
        else
        {
            view.List("list").Clear();
            FetchRanks(view);
            Poll(() =>
            {
                if (view.ActiveInHierarchy)
                    FetchRanks(view);
            });
        }
        view.ScrollToStart("ScrollView");
    }

    private void FetchRanks(SceneObject view)
    {
        var race = m_raceType;
        Activities.GetCelebrationRankView(
            race, 1, race == (int)eCelebrationRankType.PAYMENT ? PaymentRankRows : m_rank_page_num, WhileOpen(reply =>
            {
                if (race == m_raceType)
                    UpdateRankList(race, reply, view);
            }));
    }

    /// <summary>Called when the player's progress may have changed. Updates the goals if they are visible.</summary>
    private void UpdateVisibleGoals()
    {
        if (xSubObject($"Container/{EListType.target}") is { ActiveInHierarchy: true } goals)
            UpdateTargetList(m_raceType, goals);
    }

    private void UpdateTargetList(int type, SceneObject view)
    {
        var goals = Table("celebration", type).SubTrees()
            .Where(goal => !Activities.GetCelRewardHasGet(type, goal.Key.AsNumber())).ToList();
        view.SetActive("null_target_lbl", goals.Count == 0);
        view.List("list").Fill(goals, (row, goal) =>
        {
            var index = goal.Key.AsNumber();
            var condition = goal.Row.GetInt("condition");
            row.ShowGoal(Text($"NewKingdom_Tasks_{type}", condition), goal.Row.Goods("reward"),
                Activities.GetCelCurValue(type), condition);
            if (Activities.GetCelTakeState(type, index) == ZubActivityController.GoalClaimable)
                row.ShowClaimButton(() => Activities.GetCelebrationReward(type, index, WhileOpen(_ => ReOpenCurTab())));
            else
                row.ShowDisabledButton(Text("word_receive"));
        });
    }

    private static void UpdateRankList(int raceType, JsonTree data, SceneObject view)
    {
        var lords = data.GetSubJsonTreeList("rank_list");
        var myRank = data.GetInt("my_rank");
        var isPayment = raceType == (int)eCelebrationRankType.PAYMENT;
        var maxRank = isPayment ? m_rank_page_num : MaxShownRank;
        var column = s_scoreColumns[raceType - 1];
        view.SetText("my_rank",
            Text("clan_function_57", myRank > maxRank ? $"{maxRank}+" : myRank > 0 ? $"{myRank}" : "-"));
        view.SetText("type_lbl", isPayment ? NameValue(column.Caption, data.GetInt("my_num")) : Text(column.Caption));
        view.List("list").Fill(lords, (row, lord) =>
        {
            var (rank, uid) = (lord.GetInt("rank"), lord.GetString("uid"));
            // In the payment race, hides how much higher-ranked lords have paid, except for the lord
            // directly above the player and the last lord on the list.
            var isHidden = isPayment && (myRank == 0 || rank < myRank - 1) && rank < lords.Count;
            var reachedTime = raceType == 1 || lord.GetInt("time") == 0 ? ""
                : $"{TimeMgr.instance.UnixTimeStampToDateTime(lord.GetInt("time")):yyyy-MM-dd HH:mm:ss}";
            row.ShowRankedLord(
                lord, lord.GetString("gSName") + lord.GetString(isPayment ? "v_uid" : "name"), reachedTime,
                isHidden ? Text("word_hide") : $"{lord.GetInt64(column.Value):N0}");
            if (!isPayment)
                row.OnTap("btn", uid == Store.GetString("uidk") ? UILordInfo.Show : () => UIViewLordInfo.Show(uid));
        });
    }
}
