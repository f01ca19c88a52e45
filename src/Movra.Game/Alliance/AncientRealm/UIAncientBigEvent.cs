/*
 * Draws a cell for each row of the ancient_task table and merges in the live state of that event.
 * While the realm is open, UpdateUI requests the data and the reply goes to DrawEvents; otherwise
 * DrawEvents runs at once with an empty tree. Polling repeats this, and the reply to a claim also
 * ends in DrawEvents, so the class keeps no event state of its own.
 */
namespace Movra.Game;

/// <summary>
/// Lists the big events of the ancient realm: goals that start one after another, each with a reward.
/// </summary>
public class UIAncientBigEvent : RealmScreen
{
    private const int Claimed = 1, Running = 2, Missed = 3, Closed = 4, Finished = 5;

    public static void ShowUI() => Open("AncientBigEvent");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Poll(UpdateUI);
    }

    public override void UpdateUI()
    {
        ShowPeriod(World.GetAncientStartTime(), World.GetAncientBigEventEndTime());
        if (World.IsOpenAncient())
            World.RequestAncientBigEventData(WhileOpen(DrawEvents));
        else
            DrawEvents(JsonTree.Empty);
    }

    /// <summary>
    /// The table decides which cells exist and the reply only fills them in, so an event that the
    /// reply lacks still gets its cell.
    /// </summary>
    private void DrawEvents(JsonTree events) =>
        List("list").Fill(Table("ancient_task").SubTrees(),
            (cell, task) => UpdateItemUI(cell, task.Key, events.SubTree(task.Key)));

    private void UpdateItemUI(SceneObject cell, string id, JsonTree eventData)
    {
        var row = Table("ancient_task", id);
        var (state, participantType) = (eventData.GetInt("fn"), row.GetInt("rank_type"));
        var progress = state == Closed ? 0 : WorldController.GetBigEventProgress(row, eventData);
        cell.SetTextKey("label_event_title", row.GetString("key"));
        cell.SetTextKey("label_event_des", row.GetString("desc"));
        cell.SetText("label_event_num", $"{progress:N0}/{row.GetString("target_num_show", "1")}");
        cell.SetText("label_state",
            state == Missed ? $"[EF7865]{Text("word_notReached")}[-]" : state == Closed ? Text("close_ancient") : "");
        cell.ShowGoods("listItem", row.Goods("reward"));
        cell.SetActive("gou", state == Claimed);
        // Only a running event has time left. The other states pass 0, whatever endTime the data
        // holds.
        cell.StartCountdown("ContainerTime", state == Running ? eventData.GetInt("endTime") - Now
            : 0, UpdateAfterCountdown);
        cell.SetActive("btn_rank", participantType > 0 && state is Claimed or Missed or Finished);
        cell.OnTap("btn_rank", () => WorldController.RequestAncientBigEventRank(
            id, WhileOpen(page =>
                UIRank.ShowAncientBigEventRank(id, RankingFormat.GetAncientRealmCode(participantType), page))));
        // Finished alone does not earn the reward, as the goal must also be reached. A finished
        // event that fell short gets the same disabled button as a running one.
        if (state == Finished && WorldController.IsBigEventReached(row, eventData))
            cell.ShowClaimButton(() => World.RequestRewardBigEvent(id, WhileOpen(DrawEvents)), "btn_reward");
        else if (state is Running or Finished)
            cell.ShowDisabledButton(Text("word_receive"), "btn_reward");
    }
}
