namespace Movra.Game;

/// <summary>Armies on their way, and what the alliance does.</summary>
public partial class UIMain
{
    // What a march does now.
    private const int GoesOut = 1, ComesBack = 2, Waits = 4;

    private const string Own = "[6CD14F]";
    private const string Hostile = "[EF7865]";

    private void AddMarchCells()
    {
        foreach (var march in Player.GetWorldController().marchQueueList)
        {
            var end = march.GetInt("eTime");
            switch (march.GetInt("marchTo"))
            {
                case GoesOut when end > Now:
                    AddMarch(march, end, "Maincity_58", "end");
                    break;
                case ComesBack when end > Now:
                    AddMarch(march, end, "Maincity_59", "start");
                    break;
                case Waits when march.GetString("massId") is { Length: > 0 } rally:
                    var leader = Player.GetWorldController().massDic.GetValueOrDefault(rally)
                        ?.GetSubJsonTree("publisher");
                    AddRally(rally, Own, leader, end > Now ? end : leader?.GetInt("endTime") ?? 0);
                    break;
            }
        }
    }

    private void AddMarch(JsonTree march, int end, string key, string place)
    {
        var name = $"{Own}{Text(key)}[-] X:{march.GetInt(place + "PosX")} Y:{march.GetInt(place + "PosY")}";
        var start = march.GetInt("sTime");
        AddRunning("march", name, end, start > 0 ? end - start : 0)
            .SetAction(XQueueCell.SpeedUp, () => UISpeedMarch.Show(
            march.GetString("marchId"), start, end, march.GetInt("marchTo"), march.GetInt("marchTp"),
            march.GetString("massId")));
    }

    /// <summary>Rallies against the player: first they gather, then they come.</summary>
    private void AddRallyCells()
    {
        if (!Player.GetUnionController().isJoinUnion)
            return;
        var world = Player.GetWorldController();
        foreach (var id in world.beRallyList)
        {
            if (!world.massDic.TryGetValue(id, out var rally)
                || rally.GetString("beAttack.uid") != ZubPropController.uidk
                || rally.GetSubJsonTree("publisher") is not { } leader)
                continue;
            var end = leader.GetInt("isGo") != 1 ? leader.GetInt("endTime")
                : WatchTowerController.GetArmyInfoLogByMarchId(leader.GetString("marchId"))
                    ?.GetInt("offensive.end_time") ?? 0;
            AddRally(id, Hostile, leader, end);
        }
    }

    /// <summary>A rally gathers, then it marches.</summary>
    private void AddRally(string massId, string color, JsonTree? leader, int end)
    {
        var isOnItsWay = leader?.GetInt("isGo") == 1;
        var whole = isOnItsWay ? end - leader!.GetInt("startTime") : leader?.GetInt("lastTime") ?? 0;
        if (end > Now)
            AddRunning("rally", $"{color}{Text(isOnItsWay ? "Maincity_72" : "Maincity_1_95")}[-]", end, whole)
                .SetAction(XQueueCell.View, () => UIRallyShow.Show(massId));
    }

    /// <summary>The player's task for his alliance.</summary>
    private void AddUnionTaskCell()
    {
        var activities = Player.GetActivityController();
        if (Store.GetSubJsonTree("groupActivity.myTask") is not { } task
            || activities.GetState() == ActivityController.Over)
            return;
        var name = Text("word_gActivity");
        if (task.GetInt("status") == 1)
        {
            AddFinished("alliance", name, () => activities.sendHttpCompleteTask(reply =>
            {
                UIMgr.instance.ShowMessage(Text("activity_clan_score_increase") + reply.GetString("score_delta"));
                UpdateQueueList();
            }));
            return;
        }
        var (cell, left) = (AddCell(), task.GetInt("endTime") - Now);
        cell.SetAction(XQueueCell.View, UIAllianceActivityMain.ShowUI);
        if (left < 1)
        {
            cell.ShowOver("alliance", name, NoTimeLeft);
            return;
        }
        cell.ShowRunning("alliance", name, left, 0);
        // The usual colour of this countdown is too dark for the bar.
        cell.time.keepsColor = true;
        cell.time.StartCountdownTimer(left, XCountdown.GetModeBySeconds(left), 1, DropWhenOver, UpdateQueueList);

        void DropWhenOver()
        {
            if (activities.GetState() == ActivityController.Over)
                UpdateQueueList();
        }
    }
}
