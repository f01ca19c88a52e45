/*
 * Runs a player's part in the league, which has two phases. Until RewardTime, members accept,
 * abandon and complete tasks, officers replace those on offer, and players can buy more; from then
 * until the period ends, getStageReward pays out once. A member's progress is kept in MemberState:
 * the current task, the numbers taken and bought, and whether he was rewarded. Methods that change
 * it merge View into the reply afterwards, so that the client receives the new figures.
 */
using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>Handles the league, in which members complete tasks to earn points for their alliance.</summary>
internal sealed class GroupActivityAction : GameAction
{
    /// <summary>
    /// Looked up on first use and then kept for this object. Without a league entry, whichever
    /// member uses it first refuses the request.
    /// </summary>
    private LeagueEntry League => field ??= LeagueEntry.Of(Player) ?? throw new RefusalException("activity_notStart");

    private JsonObject MemberState => LeagueFeature.DataOf(Player, League);

    /// <summary>
    /// Built anew on each access, so it has to be read again after a change.
    /// </summary>
    private JsonObject View => LeagueFeature.View(Player, League);

    public void Info() => Reply.Merge(View);

    /// <summary>Accepts a task.</summary>
    public void getTask()
    {
        var id = Form.Id("taskId");
        CheckTasksOpen();
        // A completed task blocks a new one until completeTask credits it, and an unfinished one
        // blocks it until its time is up. One that has expired is simply overwritten below.
        if (MemberState.Int("task.status") == 1 || MemberState.Long("task.endTime") > Now)
            throw new RefusalException("msg_clan_tips3");
        // Checked before ReplaceOfferedTask changes what the alliance is offered. The code tells
        // the player whether he can still buy a task or has none left to buy.
        if (View.Int("taskNum") < 1)
            throw new RefusalException(View.Int("remaining_times") < 1
                ? "union_league_no_tasks" : "union_league_buy_task");
        (Reply["newTaskId"], Reply["refreshTime"]) = League.ReplaceOfferedTask(id);
        var row = Tables["union_task"][id];
        (MemberState["alliance"], MemberState["taken"]) = (Player.AllianceId, MemberState.Int("taken") + 1);
        // The task can't outlast the task phase. If Now is 1000, the task takes 3600 and
        // RewardTime is 3000, it ends at 3000 and not at 4600.
        MemberState["task"] = new JsonObject
        {
            ["taskId"] = id, ["status"] = 0, ["currNum"] = 0, ["targetNum"] = row.Long("target_num"),
            ["endTime"] = Math.Min(League.RewardTime, Now + row.Long("time")),
        };
        League.AddToContribution(Player, "accepted", 1);
        Reply.Merge(View);
    }

    public void abandonTask()
    {
        // The task may have been completed while the player was being asked to confirm.
        if (MemberState.Int("task.status") == 1)
            throw new RefusalException("msg_impossible_check");
        // Leaves "taken" unchanged, so the abandoned task still counts as one that the player has
        // taken.
        MemberState.Remove("task");
    }

    public void completeTask()
    {
        CheckTasksOpen();
        if (MemberState.Int("task.status") != 1)
            throw RefusalException.Impossible();
        // Comes before the reply and the push, since both report figures that the credited task
        // affects.
        LeagueFeature.CreditTask(Player, League);
        Reply.Merge(View);
        // Updates the alliance's rank and score on the screens that its members have open.
        Tx.Pushes.ToAlliance(Player.AllianceId, AckItemDataSync, new JsonObject
        {
            ["counts"] = new JsonObject { ["groupActivity.groupRank"] = League.Rank,
                ["groupActivity.groupScore"] = League.Score() },
        });
    }

    /// <summary>Replaces a task on offer with a new one.</summary>
    public void delTask()
    {
        // Tasks on offer belong to the whole alliance, so replacing one without accepting it
        // requires rank R4 or above.
        CheckTasksOpen();
        (Reply["newTaskId"], Reply["refreshTime"]) =
            Player.AllianceRank >= AllianceRank.R4 ? League.ReplaceOfferedTask(Form.Id("taskId"))
                : throw RefusalException.Impossible();
    }

    /// <summary>Buys one more task for diamonds.</summary>
    public void addTaskNum()
    {
        CheckTasksOpen();
        // Checked before paying, so that no diamonds are spent when no further task can be bought.
        if (View.Int("remaining_times") < 1)
            throw new RefusalException("union_league_no_tasks");
        Player.ChangeGoods("D", -Tables["kelda_rule"].Long("task_get"));
        MemberState["bought"] = MemberState.Int("bought") + 1;
        Reply.Merge(View);
    }

    /// <summary>
    /// Gives the rewards that the player has chosen for the stages, the first one of each other stage, and the reward
    /// for the alliance's rank.
    /// </summary>
    public void getStageReward()
    {
        // Rewards are available from RewardTime until the end of the period, once per member, and
        // not to excluded players.
        if (Now < League.RewardTime || !League.Period.Contains(Now) || MemberState.Int("rewarded") == 1
            || LeagueFeature.IsExcluded(Player, League))
            throw RefusalException.Impossible();
        var choices = League.RewardChoices;
        foreach (var (stage, item) in Form.Tree("reward_ids").Members())
        {
            // The client names only the item. The amount comes from the stage's own choices, and
            // an item or a stage that isn't among them is refused.
            Player.Gain(
                new JsonObject { [$"{item}"] = choices[stage]?[$"{item}"]?.DeepClone()
                    ?? throw RefusalException.Impossible() });
            // Leaves only the stages without a choice for the loop below. With stages 1, 2 and 3
            // and a choice for 2, the player gets that item and then the first ones of 1 and 3.
            choices.Remove(stage);
        }
        foreach (var (_, rewards) in choices)
            Player.Gain(rewards.Amounts().Take(1).ToTree());
        Player.Gain(League.RankReward);
        MemberState["rewarded"] = 1;
    }

    public void GroupRank()
    {
        var standings = League.Standings();
        var pageSize = Form.Int("page_num", 1, 100);
        // Ranks are assigned before the page is cut out, so they hold for the whole league: with
        // 20 per page, page 2 starts at rank 21.
        Reply["rank_list"] = new JsonArray([.. standings.Select((standing, index) => new JsonObject
        {
            ["rank"] = index + 1, ["gid"] = $"{standing.Alliance.Id}", ["g_s_name"] = standing.Alliance.Tag,
            ["g_name"] = standing.Alliance.Name, ["score"] = standing.Score,
        }).Skip((Form.Int("page", 1, 100) - 1) * pageSize).Take(pageSize)]);
        Reply["my_rank"] = new JsonObject { ["rank"] = League.Rank, ["score"] = League.Score() };
        Reply.Set("my_rank.img", Player.Alliance!.Settings.Text("g_img"));
    }

    public void MemberRank()
    {
        var league = League;
        var rows = new JsonArray();
        foreach (
            var member in Player.Alliance!.Members.OrderByDescending(member => league.GetContribution(member).Score))
        {
            var share = league.GetContribution(member);
            // The number of rows so far gives the rank. For the third member it is 2 before the
            // row is added, so his rank is 3, and 3 afterwards, which is why "my_rank" uses the
            // count without adding 1.
            rows.Add(new JsonObject
            {
                ["rank"] = rows.Count + 1, ["uidk"] = member.Uidk, ["name"] = member.Name,
                ["head"] = member.Looks.Text("head"),
                ["score"] = share.Score, ["finish_num"] = share.Finished, ["accept_num"] = share.Accepted,
            });
            if (member.Id == Player.Id)
                Reply["my_rank"] = new JsonObject { ["rank"] = rows.Count, ["score"] = share.Score };
        }
        Reply["rank_list"] = rows;
    }

    /// <summary>
    /// The counterpart of the check in getStageReward: at exactly RewardTime, tasks are closed and
    /// rewards are open.
    /// </summary>
    private void CheckTasksOpen()
    {
        if (Now >= League.RewardTime || LeagueFeature.IsExcluded(Player, League))
            throw new RefusalException("msg_event_end");
    }
}
