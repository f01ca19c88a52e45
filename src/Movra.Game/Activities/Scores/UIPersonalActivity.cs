namespace Movra.Game;

/// <summary>
/// The personal event: the activities that earn points in the current round, and the round's three stages.
/// </summary>
public class UIPersonalActivity : EventScreen
{
    /// <summary>
    /// The store path of the player's score. Once the event has been opened, the server keeps the score up to date.
    /// </summary>
    public const string ScorePath = ViewPath + ".scores";

    private const string ViewPath = "personActivityView", ViewAction = "TaskAction." + ViewPath;
    private const int PersonalRanking = 1, RankingKingdom = 4;

    public static void Show() => GlobalManager.requestMgr.Request(
        ViewAction, new JsonTree(), static (_, _, _, reply) => UIMgr.instance.ShowUI("PersonalActivityUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("personal");
        OnTap("DetailBtn", static () => ShowRules("personal_activity_6"));
        UpdateUI(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(DrawScore, ScorePath);
    }

    /// <summary>
    /// Reloads the event after the end of a round. Closes the screen if the server refuses, as it does after the last
    /// round.
    /// </summary>
    private void Reload() => GlobalManager.requestMgr.Request(ViewAction, new JsonTree(), (_, _, status, reply) =>
    {
        if (this == null || !IsActive())
            return;
        if (status == "ok")
        {
            UpdateUI(reply);
            return;
        }
        ShowMessage(status);
        CloseUI();
    }, isHandleError: true);

    private void UpdateUI(JsonTree eventData)
    {
        Store.SetSubJsonTree(ViewPath, eventData, fireEvent: false);
        var cfg = GetConfig(eventData);
        var secondsLeft = eventData.GetInt("endTime") - Now;
        Object.StartCountdown("clock", secondsLeft);
        RefreshAfter(secondsLeft, Reload);
        OnTap("rankRewardBtn", () =>
            UIPersonalActivityRank.Show(eventData.GetInt("section"), "rank", PersonalRanking, RankingKingdom));
        List("taskList")
            .Fill(cfg.SubTree("type_show").Values.Select(static id => Table("personal_activity_task", id)),
                static (card, task) =>
            {
                card.GetWidget<Sprite>("icon").SetSpriteName(task.GetString("icon"));
                card.SetText("name", Text(task.GetString("panel_key")));
                card.SetListener(() => UITip.ShowTextTip(Text(task.GetString("tips_key"))));
            });
        DrawScore();
    }

    private static JsonTree GetConfig(JsonTree eventData) =>
        ActivityController.GetPersonalActivityCfg(eventData.GetInt("section"), eventData.GetInt("rewardID"));

    private void DrawScore()
    {
        var eventData = Store.GetSubJsonTree(ViewPath)!;
        var (cfg, score) = (GetConfig(eventData), eventData.GetInt("scores"));
        var stages = cfg.Goods("target");
        Object.ShowScore(
            score, stages.ConvertAll(static stage => stage.count),
            ActivityController.GetPersonalActivitySliderVal(cfg, score, -1));
        List("ScrollView/list").Fill(stages, (row, stage) =>
        {
            row.ShowGoal(Text("personal_activity_11") + $"{stage.count:N0}", cfg.Goods("reward_" + stage.id));
            row.SetText("buyProgress", $"{Text("personal_activity_15")} {cfg.GetString("target_value." + stage.id)}");
            row.SetActive("Hook", score >= stage.count);
        });
    }
}
