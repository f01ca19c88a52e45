namespace Movra.Game;

/// <summary>The personal event: what scores in this round, and its three stages.</summary>
public class UIPersonalActivity : EventScreen
{
    private const string View = "TaskAction.personActivityView";
    private const int PersonalRanking = 1, RankingKingdom = 4;

    public static void Show() => GlobalManager.requestMgr.Request(
        View, new JsonTree(), static (_, _, _, reply) => UIMgr.instance.ShowUI("PersonalActivityUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("personal");
        OnTap("DetailBtn", static () => ShowRules("personal_activity_6"));
        UpdateUI(e.ps);
    }

    /// <summary>After the last round there is nothing to show.</summary>
    private void Renew() => GlobalManager.requestMgr.Request(View, new JsonTree(), (_, _, error, reply) =>
    {
        if (this == null || !IsActive())
            return;
        if (error == "ok")
        {
            UpdateUI(reply);
            return;
        }
        Tell(error);
        CloseUI();
    }, isHandleError: true);

    private void UpdateUI(JsonTree info)
    {
        var cfg = ActivityController.GetPersonalActivityCfg(info.GetInt("section"), info.GetInt("rewardID"));
        var score = info.GetInt("scores");
        var left = info.GetInt("endTime") - Now;
        var stages = cfg.Goods("target");
        Object.RunClock("clock", left);
        RenewAfter(left, Renew);
        OnTap("rankRewardBtn", () =>
            UIPersonalActivityRank.Show(info.GetInt("section"), "rank", PersonalRanking, RankingKingdom));
        Object.ShowScore(
            score, stages.ConvertAll(static stage => stage.count), ActivityController.GetPersonalActivitySliderVal(cfg, score, -1));
        List("taskList")
            .Fill(cfg.Branch("type_show").Values.Select(static id => Table("personal_activity_task", id)), static (card, task) =>
        {
            card.GetWidget<Sprite>("icon").SetSpriteName(task.GetString("icon"));
            card.Put("name", Text(task.GetString("panel_key")));
            card.SetListener(() => UITip.ShowTextTip(Text(task.GetString("tips_key"))));
        });
        List("ScrollView/list").Fill(stages, (row, stage) =>
        {
            row.ShowGoal(Text("personal_activity_11") + $"{stage.count:N0}", cfg.Goods("reward_" + stage.id));
            row.Put("buyProgress", $"{Text("personal_activity_15")} {cfg.GetString("target_value." + stage.id)}");
            row.Reveal("Hook", score >= stage.count);
        });
    }
}
