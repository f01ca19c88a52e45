namespace Movra.Game;

// The ranking contests for power, lord level, castle level and purchases: their goals, rewards and rankings.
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

    /// <summary>The tabs on a contest's page. Each value is also the name of its tab object.</summary>
    public enum EListType
    {
        target,
        reward,
        rank,
    }

    private int m_contestType;

    private SceneObject RankInfo => xSubObject("RankInfo");

    private void ShowContest(int type)
    {
        m_contestType = type;
        var tabs = RankInfo.GetWidget<UIToggleEx>("Toggle");
        var isPayment = type == (int)eCelebrationRankType.PAYMENT;
        var secondsLeft = Store.GetInt($"celebration.{type}.reward_time") - Now;
        RankInfo.SetActive("Toggle/target", !isPayment);
        RankInfo.SetText("Toggle/target/name", Text($"NewKingdom_Events_{(isPayment ? 1 : type)}"));
        RankInfo.SetText("Toggle/rank/name", Text($"NewKingdom_Ranking_{type}"));
        Object.StartCountdown("clock", secondsLeft, ReopenSelectedTab);
        OnTap("DetailBtn", () => UITip.ShowTextTip(Text($"NewKingdom_Rules_{type}")));
        tabs.SetListener(() => ShowContestTab(type, Enum.Parse<EListType>(tabs.currentTab!.Name)))
            .SetTab($"{(isPayment ? EListType.reward : EListType.target)}");
    }

    private void ShowContestTab(int contestType, EListType tab)
    {
        var panel = xSubObject($"Container/{tab}");
        xSubObject("Container").ShowOnly(panel.Name);
        SetText("PromptDes", Text(Store.GetInt($"celebration.{contestType}.reward_time") > Now
            ? $"race_slogan_{contestType}"
            : tab == EListType.target ? "activity_alreadyEnd" : "notice_reward_news"));
        RankInfo.Need("Toggle/target").SetGuidePoint(RedPoints.IsNeedHandle($"celebration.rank.{contestType}"));
        if (tab == EListType.target)
        {
            ShowGoals(contestType, panel);
        }
        else if (tab == EListType.reward)
        {
            panel.List("list").ShowRankRewards(Table("celebration_rank", contestType));
        }
        else
        {
            panel.List("list").Clear();
            FetchRanks(panel);
            Poll(() =>
            {
                if (panel.ActiveInHierarchy)
                    FetchRanks(panel);
            });
        }
        panel.ScrollToStart("ScrollView");
    }

    private void FetchRanks(SceneObject panel)
    {
        var contestType = m_contestType;
        Activities.GetCelebrationRankView(
            contestType, 1, contestType == (int)eCelebrationRankType.PAYMENT ? PaymentRankRows : m_rank_page_num,
            WhileOpen(reply =>
            {
                if (contestType == m_contestType)
                    UpdateRankList(contestType, reply, panel);
            }));
    }

    private void UpdateVisibleGoals()
    {
        if (xSubObject($"Container/{EListType.target}") is { ActiveInHierarchy: true } goals)
            ShowGoals(m_contestType, goals);
    }

    private void ShowGoals(int type, SceneObject panel)
    {
        var goals = Table("celebration", type).SubTrees()
            .Where(goal => !Activities.GetCelRewardHasGet(type, goal.Key.AsNumber())).ToList();
        panel.SetActive("null_target_lbl", goals.Count == 0);
        panel.List("list").Fill(goals, (row, goal) =>
        {
            var index = goal.Key.AsNumber();
            var condition = goal.Row.GetInt("condition");
            row.ShowGoal(Text($"NewKingdom_Tasks_{type}", condition), goal.Row.Goods("reward"),
                Activities.GetCelCurValue(type), condition);
            if (Activities.GetCelTakeState(type, index) == ZubActivityController.GoalClaimable)
                row.ShowClaimButton(() =>
                    Activities.GetCelebrationReward(type, index, WhileOpen(_ => ReopenSelectedTab())));
            else
                row.ShowDisabledButton(Text("word_receive"));
        });
    }

    private static void UpdateRankList(int contestType, JsonTree reply, SceneObject panel)
    {
        var lords = reply.GetSubJsonTreeList("rank_list");
        var myRank = reply.GetInt("my_rank");
        var isPayment = contestType == (int)eCelebrationRankType.PAYMENT;
        var maxRank = isPayment ? m_rank_page_num : MaxShownRank;
        var column = s_scoreColumns[contestType - 1];
        panel.SetText("my_rank",
            Text("clan_function_57", myRank > maxRank ? $"{maxRank}+" : myRank > 0 ? $"{myRank}" : "-"));
        panel.SetText("type_lbl", isPayment ? NameValue(column.Caption, reply.GetInt("my_num")) : Text(column.Caption));
        panel.List("list").Fill(lords, (row, lord) =>
        {
            var (rank, uid) = (lord.GetInt("rank"), lord.GetString("uid"));
            // In the payment contest, hides the amounts of higher-ranked lords, except for the lord directly above the
            // player and the last lord on the list.
            var isAmountHidden = isPayment && (myRank == 0 || rank < myRank - 1) && rank < lords.Count;
            var reachedTime = contestType == 1 || lord.GetInt("time") == 0 ? ""
                : $"{TimeMgr.instance.UnixTimeStampToDateTime(lord.GetInt("time")):yyyy-MM-dd HH:mm:ss}";
            row.ShowRankedLord(
                lord, lord.GetString("gSName") + lord.GetString(isPayment ? "v_uid" : "name"), reachedTime,
                isAmountHidden ? Text("word_hide") : $"{lord.GetInt64(column.Value):N0}");
            if (!isPayment)
                row.OnTap("btn", uid == Store.GetString("uidk") ? UILordInfo.Show : () => UIViewLordInfo.Show(uid));
        });
    }
}
