namespace Movra.Game;

/// <summary>Shows the rewards of a sweep, which wins a level several times without a fight.</summary>
public class UISweepsLevelReward : CampaignScreen
{
    private const float DurationFactor = 0.7f, CountSeconds = 0.5f;
    private const string LordExp = "lord_exp";

    private JsonTree m_totalRewards = new();
    private int m_heroExpPerRun, m_totalLordExp;

    private XList Runs => xWidget<XList>("RewardList");

    private ScrollView Scroll => Runs.Object.GetComponentInParent<ScrollView>()!;

    public static void Show(string levelId, int times) => Campaign.RushDungeon(levelId, times, reply =>
    {
        UIMgr.instance.OnEvent("LevelInfoUI", nameof(UILevelInfo.OnSwept));
        UIMgr.instance.ShowUI(
            "SweepsLevelRewardUI",
            JsonTree.Create("item_list", reply.GetSubJsonTreeList("item_list"), "levelId", levelId, "times", times));
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var (levelId, times) = (e.ps.GetString("levelId"), e.ps.GetInt("times"));
        (m_totalRewards, m_totalLordExp, m_heroExpPerRun) =
            (new JsonTree(), 0, MainlineController.GetRewardRow(levelId).GetInt("hero_exp"));
        OnTap("againBtn", () =>
        {
            CloseUI();
            UIMgr.instance.OnEvent("LevelInfoUI", nameof(UILevelInfo.SweepTimes), times);
        });
        SetActive("Close", false);
        SetActive("FinishTips", false);
        Runs.Clear();
        Scroll.ResetPosition();
        var timeline = ResetTimeline();
        var startTime = 0f;
        foreach (var run in e.ps.GetSubJsonTreeList("item_list"))
        {
            timeline.AddDelayedAction(startTime, null, (_, _) => ShowRun(run));
            startTime += (0.6f + 0.1f * GetItems(run).Count) * DurationFactor;
        }
        timeline.AddDelayedAction(startTime, null, (_, _) => SetActive("FinishTips", true));
        timeline.AddDelayedAction(startTime + 0.1f, null, (_, _) =>
        {
            Scroll.ScrollSmooth(0, 1);
            SetActive("Close", true);
        });
        timeline.Begin();
    }

    private static List<ID_Count> GetItems(JsonTree run) =>
        JsonTree.ToID_CountArray(run).FindAll(static item => item.id != LordExp);

    private void ShowRun(JsonTree run)
    {
        var panel = Runs.AddElement(layout: true)!.Object;
        var items = GetItems(run);
        panel.GetWidget<Label>("Title").Text = Text("copy_warDoor", Runs.count);
        panel.GetWidget<Label>("ActorExpAddValue").Text = $"+ {run.GetInt(LordExp):N0}";
        panel.GetWidget<Label>("HeroExpAddValue").Text = $"+ {m_heroExpPerRun:N0}";
        panel.Need("Tips").SetActive(items.Count == 0);
        var (boxes, timeline) = (panel.GetWidget<XList>("ItemList"), panel.CheckAddComponent<TimeSequence>());
        foreach (var (j, item) in items.Index())
        {
            m_totalRewards.AddInt(item.id, item.count);
            timeline.AddDelayedAction((j * 0.075f + 0.2f) * DurationFactor, null, (_, _) =>
            {
                var box = boxes.AddElement(layout: true)!.Object;
                ShowItem(box, item);
                PopIn(box, 1.5f, DurationFactor * 0.2f);
            });
        }
        timeline.Begin();
        Scroll.SetSceneObjectOnView(panel);
        xWidget<XCounter>("TotalEXP").StartCount(m_totalLordExp, m_totalLordExp += run.GetInt(LordExp), CountSeconds);
        xWidget<XCounter>("TotalHeroEXP").StartCount((Runs.count - 1) * m_heroExpPerRun, Runs.count * m_heroExpPerRun,
            CountSeconds);
        ShowItems("TotalRewardList", JsonTree.ToID_CountArray(m_totalRewards));
    }
}
