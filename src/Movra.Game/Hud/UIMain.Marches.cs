namespace Movra.Game;

// Cells for armies on the march, rallies and the alliance's tasks.
public partial class UIMain
{
    // Values of "marchTo": what an army is doing.
    private const int Outbound = 1, Returning = 2, Waiting = 4;

    private const string OwnColor = "[6CD14F]";
    private const string HostileColor = "[EF7865]";

    private void AddMarchCells()
    {
        foreach (var march in Player.GetWorldController().marchQueueList)
        {
            var end = march.GetInt("eTime");
            switch (march.GetInt("marchTo"))
            {
                case Outbound when end > Now:
                    AddMarchCell(march, end, "Maincity_58", "end");
                    break;
                case Returning when end > Now:
                    AddMarchCell(march, end, "Maincity_59", "start");
                    break;
                case Waiting when march.GetString("massId") is { Length: > 0 } rally:
                    var leader = Player.GetWorldController().massDic.GetValueOrDefault(rally)
                        ?.GetSubJsonTree("publisher");
                    AddRallyCell(rally, OwnColor, leader, end > Now ? end : leader?.GetInt("endTime") ?? 0);
                    break;
            }
        }
    }

    private void AddMarchCell(JsonTree march, int end, string textKey, string positionPrefix)
    {
        var (x, y) = (march.GetInt(positionPrefix + "PosX"), march.GetInt(positionPrefix + "PosY"));
        var name = $"{OwnColor}{Text(textKey)}[-] X:{x} Y:{y}";
        var start = march.GetInt("sTime");
        AddRunningCell("march", name, end, start > 0 ? end - start : 0)
            .SetAction(XQueueCell.SpeedUpSprite, () => UISpeedMarch.Show(
            march.GetString("marchId"), start, end, march.GetInt("marchTo"), march.GetInt("marchTp"),
            march.GetString("massId")));
    }

    /// <summary>Adds cells for the rallies against the player.</summary>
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
            AddRallyCell(id, HostileColor, leader, end);
        }
    }

    /// <summary>
    /// Adds a cell for a rally, with the time until it departs or, if it has departed, until it arrives.
    /// </summary>
    private void AddRallyCell(string massId, string color, JsonTree? leader, int end)
    {
        var isOnItsWay = leader?.GetInt("isGo") == 1;
        var total = isOnItsWay ? end - leader!.GetInt("startTime") : leader?.GetInt("lastTime") ?? 0;
        if (end > Now)
            AddRunningCell("rally", $"{color}{Text(isOnItsWay ? "Maincity_72" : "Maincity_1_95")}[-]", end, total)
                .SetAction(XQueueCell.ViewSprite, () => UIRallyShow.Show(massId));
    }

    /// <summary>Adds a cell for the player's task in his alliance's event.</summary>
    private void AddUnionTaskCell()
    {
        var activities = Player.GetActivityController();
        if (Store.GetSubJsonTree("groupActivity.myTask") is not { } task
            || activities.GetState() == ActivityController.AllianceEventOver)
            return;
        var name = Text("word_gActivity");
        if (task.GetInt("status") == 1)
        {
            AddFinishedCell("alliance", name, () => activities.sendHttpCompleteTask(reply =>
            {
                UIMgr.instance.ShowMessage(Text("activity_clan_score_increase") + reply.GetString("score_delta"));
                UpdateQueueList();
            }));
            return;
        }
        var (cell, left) = (AddCell(), task.GetInt("endTime") - Now);
        cell.SetAction(XQueueCell.ViewSprite, UIAllianceActivityMain.ShowUI);
        if (left < 1)
        {
            cell.ShowFinished("alliance", name, NoTimeLeft);
            return;
        }
        cell.ShowRunning("alliance", name, left, 0);
        // Keeps the colour of the cell, because the usual colour of this countdown is too dark for the bar.
        cell.time.keepsColor = true;
        cell.time.StartCountdownTimer(left, XCountdown.GetModeBySeconds(left), 1, RemoveWhenOver, UpdateQueueList);

        void RemoveWhenOver()
        {
            if (activities.GetState() == ActivityController.AllianceEventOver)
                UpdateQueueList();
        }
    }
}
