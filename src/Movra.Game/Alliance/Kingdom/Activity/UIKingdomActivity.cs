/*
 * Show requests the activities and opens the screen from the reply, so the controller's store is
 * filled before UpdateUI reads it. UpdateUI builds the tabs from the open activities and passes
 * one to SelectActivity, which keeps its id in m_id, marks it as seen and draws the header.
 * DrawGoals then fills the list for m_id. OnStart also ties DrawGoals to the stored goals, where
 * the controller writes pushed progress and claims, so these redraw the list without a new
 * request.
 */
namespace Movra.Game;

/// <summary>
/// Shows each of the kingdom's activities on a tab, with its goals and rewards and a button for the ranking.
/// </summary>
public class UIKingdomActivity : RealmScreen
{
    private const int KingdomRanking = 3;

    private static ZubKingdomActivityController KingdomActivities => Player.Need<ZubKingdomActivityController>();

    private string m_id = "";

    private XEventTabs Tabs => xWidget<XEventTabs>("Groups");

    public static void Show(string activityId) =>
        KingdomActivities.RequestKingdomActivity(_ => Open("KingdomActivityUI", "activityId", activityId));

    public override void UpdateUI()
    {
        Tabs.Show(KingdomActivities.m_openActvityData.Select(static activity => new EventTab(
            activity.GetString("activity_id"), activity.GetString("icon"), activity.GetString("name_key"),
            $"{ZubKingdomActivityController.Root}.{activity.GetString("activity_id")}")), SelectActivity,
            redPointsFirst: false);
        SelectActivity(Args.GetString("activityId", Tabs.FirstTabName));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(DrawGoals, ZubKingdomActivityController.Root + ".userActivityData");
        RedPoints.SetEventListener(ZubKingdomActivityController.Root, this, _ => Tabs.UpdatePoint());
    }

    /// <summary>
    /// The open list is worked out anew on each read, so an activity can no longer be found once
    /// its end_time has passed. Callers then get the empty tree and must test IsEmpty.
    /// </summary>
    private static JsonTree FindActivity(string id) =>
        KingdomActivities.m_openActvityData.Find(open => open.GetString("activity_id") == id) ?? JsonTree.Empty;

    private void SelectActivity(string id)
    {
        m_id = id;
        var activity = FindActivity(id);
        // The seen mark is stored under activity_id and begin_time, which an empty tree doesn't
        // have.
        if (!activity.IsEmpty)
            KingdomActivities.MarkSeen(activity);
        Tabs.Select(id);
        ShowPeriod(activity.GetInt("begin_time", 1), activity.GetInt("end_time"));
        SetText("headline", activity.IsEmpty ? "" : Text(activity.GetString("name_key")));
        OnTap("RankBtn", () => UIPersonalActivityRank.Show(id.AsNumber(), "rank", KingdomRanking, PlayerInfo.k_lord));
        DrawGoals();
    }

    private void DrawGoals()
    {
        // The local id keeps a claim button bound to the activity it was drawn for, even if m_id
        // changes before the reply arrives.
        var (id, activity) = (m_id, FindActivity(m_id));
        List("list").Fill(activity.IsEmpty ? [] : KingdomActivities.GetGoals(id), (row, goal) =>
        {
            var level = activity.SubTree($"level.{goal.GetInt("index")}");
            var (progress, target) = (goal.GetInt("hasNum"), level.GetInt("goalnum"));
            row.ShowGoal(Text(activity.GetString("desc_key"), $"{target:N0}"), level.Goods("reward"), progress, target);
            // The claimed state is tested first because a claimed goal has usually reached its
            // target too. With a target of 500, progress 620 shows the hook if status is 1 and the
            // claim button if not; progress 480 shows the disabled button.
            if (goal.GetInt("status") == 1)
                row.SetActive("Hook", true);
            else if (progress >= target)
                row.ShowClaimButton(() =>
                    KingdomActivities.ClaimKingdomReward(id, goal.GetInt("index"), WhileOpen(_ => SelectActivity(id))));
            else
                row.ShowDisabledButton(Text("word_receive"));
        });
    }
}
