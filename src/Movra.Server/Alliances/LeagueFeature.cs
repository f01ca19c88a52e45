using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>A member's own part in the league: his task, and how many he may still take.</summary>
internal sealed class LeagueFeature : Feature
{
    /// <summary>It names the alliance for which he plays this run: in another he takes no part.</summary>
    public static JsonObject PartOf(Player player, League league)
    {
        if (player.Own.Number("league.run") != league.Run.Number)
            player.Own["league"] = new JsonObject { ["run"] = league.Run.Number };
        return player.Own.Need("league");
    }

    public static bool IsLeftOut(Player player, League league) =>
        PartOf(player, league).Number("alliance") is > 0 and var his
            ? his != player.AllianceId
            : player.Own.Number("alliance_since") >= league.RewardTime;

    public static JsonObject View(Player player, League league)
    {
        var (part, tables, members) = (PartOf(player, league), player.Tables, player.Alliance!.Members);
        var view = new JsonObject
        {
            ["reward_time"] = league.RewardTime, ["act_end_time"] = league.Run.End, ["groupScore"] = league.Score(),
            ["groupLevel"] = league.Level, ["groupNewLevel"] = league.NewLevel, ["groupRank"] = league.Rank,
            ["actNUm"] = members.Count(member => league.ShareOf(member).Accepted > 0),
            ["taskNum"] = league.Tasks + part.Int("bought") - part.Int("taken"),
            ["remaining_times"] = tables["kelda_rule"].Int("task_get_limit") - part.Int("bought"),
            ["change_flag"] = IsLeftOut(player, league) ? 1 : 0, ["delAuth"] = player.Rank >= Rank.R4 ? 1 : 0,
            ["stage_rewarded"] = part.Int("rewarded"), ["taskList"] = league.Offers.DeepClone(),
        };
        if (part["task"] is { } task)
            view["myTask"] = task.DeepClone();
        return view;
    }

    /// <summary>The alliance scores the task that he has finished.</summary>
    public static void Deliver(Player player, League league)
    {
        var task = player.Tables["union_task"][PartOf(player, league).Text("task.taskId")];
        league.Count(player, "score", task.Number("integral"));
        league.Count(player, "finished", 1);
        player.Own.Drop("league.task");
    }

    public override void OnJoined(Player player, Alliance alliance) => player.Own["alliance_since"] = player.Now;

    /// <summary>A merger has taken his task along.</summary>
    public override void OnLeaving(Player player, Alliance alliance)
    {
        if (player.Own.Number("league.alliance") == alliance.Id)
            player.Own.Drop("league.task");
    }

    /// <summary>Who takes part does so for the heir from now on, with all that he has scored.</summary>
    public override void OnMerging(Alliance alliance, Alliance heir)
    {
        if (alliance.Turn.Calendar.Latest(League.Name) is not { } run)
            return;
        var (former, league) = (new League(alliance, run), new League(heir, run));
        foreach (var member in alliance.Players.Where(member => !IsLeftOut(member, former)))
        {
            var share = former.ShareOf(LordSummary.Of(member));
            league.Count(member, "score", share.Score);
            league.Count(member, "finished", share.Finished);
            league.Count(member, "accepted", share.Accepted);
            // Until he has taken a task, he may still choose another alliance.
            if (share.Accepted == 0 && alliance.Turn.Now < league.RewardTime)
                continue;
            // He has as many tasks left as before, whatever the heir's league gives.
            var part = PartOf(member, league);
            (part["alliance"], part["taken"]) = (heir.Id, part.Int("taken") + league.Tasks - former.Tasks);
        }
    }

    public override void StartDay(Player player) => player.PushProperty("groupActivity", Running(player) ?? []);

    public override void AddLoginData(Player player, JsonObject data)
    {
        if (Running(player) is { } view)
            data["groupActivity"] = view;
    }

    /// <summary>
    /// What is finished when the last day begins is delivered. Who hasn't picked his rewards on that day is sent the
    /// first of each stage.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (player.IsSeeded || League.Of(player) is not { } league)
            return;
        if (player.Now >= league.RewardTime && PartOf(player, league).Int("task.status") == 1)
            Deliver(player, league);
        player.SendUnclaimed(league.Run, () =>
            IsLeftOut(player, league) || PartOf(player, league).Int("rewarded") == 1 ? []
                : league.Choices.Select(static stage => stage.Value.Amounts().Take(1).ToTree()).Append(league.Prize));
    }

    public override IEnumerable<long> Ends(Player player) => player.HasAlliance
        && (player.Turn.Calendar.Running(League.Name) ?? player.Turn.Calendar.Next(League.Name)) is { } run
        ? [League.RewardTimeOf(run), run.End]
        : [];

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (player.Own.Tree("league.task") is not { } task || task.Int("status") == 1
            || task.Number("endTime") <= player.Now
            || player.Tables["union_task"].Text(task.Text("taskId") + ".deed") != deed)
            return;
        task["currNum"] = Math.Clamp(task.Number("currNum") + amount, 0, task.Number("targetNum"));
        task["status"] = task.Number("currNum") == task.Number("targetNum") ? 1 : 0;
        player.Turn.Pushes.ToPlayer(
            player.Id, AckSysNoticeActStage,
            new JsonObject { ["type"] = "group_act", ["taskInfo"] = task.ToJsonString() });
    }

    private static JsonObject? Running(Player player) =>
        League.Of(player) is { } league && league.Run.Holds(player.Now) ? View(player, league) : null;
}
