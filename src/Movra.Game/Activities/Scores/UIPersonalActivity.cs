namespace Movra.Game;

/// <summary>The personal event: what scores in this round, and its three stages.</summary>
[RequiresChild("taskList", typeof(XList))]
public class UIPersonalActivity : EventScreen
{
    private const int PersonalRanking = 1, RankingKingdom = 4;

    public static void Show() => Ask(static reply => UIMgr.instance.ShowUI("PersonalActivityUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("personal");
        Object.OnClick("DetailBtn", static () => ShowRules("personal_activity_6"));
        UpdateUI(e.ps);
    }

    private static void Ask(UIEventCallback cb) =>
        GlobalManager.requestMgr.Request("TaskAction.personActivityView", new JsonTree(), (_, _, _, reply) => cb(reply));

    private void UpdateUI(JsonTree info)
    {
        var cfg = ActivityController.GetPersonalActivityCfg(info.GetInt("section"), info.GetInt("rewardID"));
        var (score, left) = (info.GetInt("scores"), info.GetInt("endTime") - Now);
        var stages = cfg.Goods("target");
        Object.RunClock("clock", left);
        RenewAfter(left, () => Ask(WhileShown(UpdateUI).Callback));
        Object.OnClick("rankRewardBtn", () =>
            UIPersonalActivityRank.Show(info.GetInt("section"), "rank", PersonalRanking, RankingKingdom));
        Object.ShowScore(
            score, stages.ConvertAll(static stage => stage.count), ActivityController.GetPersonalActivitySliderVal(cfg, score, -1));
        Object.List("taskList")
            .Fill(cfg.Branch("type_show").Values.Select(static id => Table("personal_activity_task", id)), static (card, task) =>
        {
            card.GetWidget<Sprite>("icon").SetSpriteName(task.GetString("icon"));
            card.Put("name", Text(task.GetString("panel_key")));
            card.SetListener(() => UITip.ShowTextTip(Text(task.GetString("tips_key"))));
        });
        Object.List("ScrollView/list").Fill(stages, (row, stage) =>
        {
            row.ShowGoal(Text("personal_activity_11") + $"{stage.count:N0}", cfg.Goods("reward_" + stage.id));
            row.Put("buyProgress", $"{Text("personal_activity_15")} {cfg.GetString("target_value." + stage.id)}");
            row.Reveal("Hook", score >= stage.count);
        });
    }
}
