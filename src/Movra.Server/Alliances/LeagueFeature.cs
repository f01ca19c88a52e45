using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>A member's own part in the league: his task, and how many more he may take.</summary>
internal sealed class LeagueFeature : Feature
{
    /// <summary>
    /// Returns the player's data for the league's period, and deletes that of an earlier one. "alliance" is the id of
    /// the alliance for which he has taken tasks: he can't play for another one in the same period.
    /// </summary>
    public static JsonObject DataOf(Player player, LeagueEntry league)
    {
        if (player.ServerData.Long("league.run") != league.Period.Number)
            player.ServerData["league"] = new JsonObject { ["run"] = league.Period.Number };
        return player.ServerData.GetOrAdd("league");
    }

    public static bool IsExcluded(Player player, LeagueEntry league) =>
        DataOf(player, league).Long("alliance") is > 0 and var ownAlliance
            ? ownAlliance != player.AllianceId
            : player.ServerData.Long("alliance_since") >= league.RewardTime;

    public static JsonObject View(Player player, LeagueEntry league)
    {
        var (participation, tables, members) = (DataOf(player, league), player.Tables, player.Alliance!.Members);
        var view = new JsonObject
        {
            ["reward_time"] = league.RewardTime, ["act_end_time"] = league.Period.End, ["groupScore"] = league.Score(),
            ["groupLevel"] = league.Level, ["groupNewLevel"] = league.NewLevel, ["groupRank"] = league.Rank,
            ["actNUm"] = members.Count(member => league.GetContribution(member).Accepted > 0),
            ["taskNum"] = league.TasksPerMember + participation.Int("bought") - participation.Int("taken"),
            ["remaining_times"] = tables["kelda_rule"].Int("task_get_limit") - participation.Int("bought"),
            ["change_flag"] = IsExcluded(player, league) ? 1
                : 0, ["delAuth"] = player.AllianceRank >= AllianceRank.R4 ? 1 : 0,
            ["stage_rewarded"] = participation.Int("rewarded"), ["taskList"] = league.OfferedTasks.DeepClone(),
        };
        if (participation["task"] is { } task)
            view["myTask"] = task.DeepClone();
        return view;
    }

    /// <summary>Credits the alliance with the task that the player has finished.</summary>
    public static void CreditTask(Player player, LeagueEntry league)
    {
        var task = player.Tables["union_task"][DataOf(player, league).Text("task.taskId")];
        league.AddToContribution(player, "score", task.Long("integral"));
        league.AddToContribution(player, "finished", 1);
        player.ServerData.Drop("league.task");
    }

    public override void OnJoined(Player player, Alliance alliance) => player.ServerData["alliance_since"] = player.Now;

    /// <summary>Drops the player's task, unless a merger has moved it to his new alliance.</summary>
    public override void OnLeaving(Player player, Alliance alliance)
    {
        if (player.ServerData.Long("league.alliance") == alliance.Id)
            player.ServerData.Drop("league.task");
    }

    /// <summary>
    /// Transfers what the participating members have achieved in this period to the alliance that they are about to
    /// join.
    /// </summary>
    public override void OnMerging(Alliance alliance, Alliance heir)
    {
        if (alliance.Tx.Calendar.Latest(LeagueEntry.Event) is not { } period)
            return;
        var (former, league) = (new LeagueEntry(alliance, period), new LeagueEntry(heir, period));
        foreach (var member in alliance.Players.Where(member => !IsExcluded(member, former)))
        {
            var share = former.GetContribution(LordSummary.Of(member));
            league.AddToContribution(member, "score", share.Score);
            league.AddToContribution(member, "finished", share.Finished);
            league.AddToContribution(member, "accepted", share.Accepted);
            // Doesn't bind a member who hasn't taken a task yet: he may still play for any alliance.
            if (share.Accepted == 0 && alliance.Tx.Now < league.RewardTime)
                continue;
            // Keeps the number of tasks that the member may still take, although the other alliance may have another
            // level.
            var participation = DataOf(member, league);
            (participation["alliance"], participation["taken"]) =
                (heir.Id, participation.Int("taken") + league.TasksPerMember - former.TasksPerMember);
        }
    }

    public override void StartDay(Player player) => player.PushProperty("groupActivity", CurrentView(player) ?? []);

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (CurrentView(player) is { } view)
            data["groupActivity"] = view;
    }

    /// <summary>
    /// Credits a finished task when the last day begins. A player who doesn't choose his rewards on that day is sent
    /// the first one of each stage and the reward for the alliance's rank.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (player.IsNpc || LeagueEntry.Of(player) is not { } league)
            return;
        if (player.Now >= league.RewardTime && DataOf(player, league).Int("task.status") == 1)
            CreditTask(player, league);
        player.SendUnclaimed(league.Period, () =>
            IsExcluded(player, league) || DataOf(player, league).Int("rewarded") == 1 ? []
                : league.RewardChoices.Select(static stage => stage.Value.Amounts().Take(1).ToTree())
                    .Append(league.RankReward));
    }

    public override IEnumerable<long> EndTimes(Player player) => player.HasAlliance
        && (player.Tx.Calendar.Running(LeagueEntry.Event) ?? player.Tx.Calendar.Next(LeagueEntry.Event)) is { } period
        ? [LeagueEntry.RewardTimeOf(period), period.End]
        : [];

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.ServerData.Tree("league.task") is not { } task || task.Int("status") == 1
            || task.Long("endTime") <= player.Now
            || player.Tables["union_task"].Text(task.Text("taskId") + ".deed") != deed)
            return;
        task["currNum"] = Math.Clamp(task.Long("currNum") + amount, 0, task.Long("targetNum"));
        task["status"] = task.Long("currNum") == task.Long("targetNum") ? 1 : 0;
        player.Tx.Pushes.ToPlayer(
            player.Id, AckSysNoticeActStage,
            new JsonObject { ["type"] = "group_act", ["taskInfo"] = task.ToJsonString() });
    }

    private static JsonObject? CurrentView(Player player) =>
        LeagueEntry.Of(player) is { } league && league.Period.Contains(player.Now) ? View(player, league) : null;
}
