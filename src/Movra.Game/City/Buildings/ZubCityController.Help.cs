using System.Text;

namespace Movra.Game;

// Alliance members help each other to finish constructions, research and healing sooner.
public partial class ZubCityController
{
    public const int HelpBuilding = 1;
    public const int HelpResearch = 2;
    public const int HelpHealing = 4;

    private static readonly StringBuilder buildQueueLog = new();

    private string HelpListPath => "group.help_list." + Lord.uidk;

    /// <summary>Asks the alliance to help with the construction, research or healing in a slot.</summary>
    /// <param name="type">The kind of help as text, such as "1" for a construction.</param>
    public void HelpBuildingRequest(string slotId, string type, UIEventCallback? cb)
    {
        if (type != Text(HelpBuilding))
            Store.SetInt(BuildingMember(slotId, "help"), 1);
        else if (GetBuildQueue(slotId) is not 0 and var queue)
            Store.SetInt($"maincity.queue.{queue}.help", 1);
        UIMgr.instance.eventService.FireEvent("EVENT_HELP_STATE_CHANGE", JsonTree.Empty);
        Request("GroupAction.askGroupHelp", JsonTree.Create("build_idu", slotId, "type", type), reply =>
        {
            UIMgr.instance.ShowMessage("goddess_allMembersIsRe");
            ReduceUpgradeTimeData(reply);
            cb?.Invoke(reply);
        });
    }

    /// <summary>Applies the earlier end times that result from alliance help.</summary>
    public void ReduceUpgradeTimeData(JsonTree? reply)
    {
        Log.Info("step:0");
        if (reply is not { IsEmpty: false })
            return;
        Log.Info("step:10");
        if (reply.GetSubJsonTree("help_list") is not { } lists || !lists.ContainsKey(Lord.uidk))
            return;
        Log.Info("step:20");
        var list = lists.GetSubJsonTreeList(Lord.uidk);
        var changes = new JsonTree { [HelpListPath] = list };
        foreach (var help in list)
        {
            Log.Info("step:30");
            var (slotId, end) = (help.GetString("idu"), help.GetInt("end_time"));
            switch (help.GetInt("type"))
            {
                case HelpBuilding when GetBuildQueueData(slotId) is { } entry:
                    var (copy, queue) = (entry.Clone(), entry.GetInt("queue"));
                    copy.SetInt("time", end);
                    copy.SetInt("start_time", help.GetInt("start_time"));
                    changes["maincity.queue." + Text(queue)] = copy;
                    SetBuildQueueLog(copy, queue, "ReduceUpgradeTimeData");
                    break;
                case HelpResearch:
                    changes[BuildingMember(slotId, "end_time")] = end;
                    break;
                case HelpHealing:
                    changes[BuildingMember(slotId, "curetime")] = end;
                    break;
            }
            Log.Info("step:35");
        }
        Store.UpdatePropertySet(changes);
        Log.Info("step:40");
    }

    /// <summary>Removes the request for help with construction, research or healing that has ended.</summary>
    public void RemoveUnionHelp(int type, string slotId)
    {
        if (type is not (HelpBuilding or HelpResearch or HelpHealing) || Group is not { IsEmpty: false })
            return;
        var list = Store.GetSubJsonTreeList(HelpListPath);
        var remaining = list.FindAll(help => help.GetInt("type") != type || help.GetString("idu") != slotId);
        if (remaining.Count < list.Count)
            Store.UpdatePropertySet(new JsonTree { [HelpListPath] = remaining });
    }

    /// <summary>
    /// Logs the state of a building queue on the server, if the server has enabled this to debug construction times.
    /// </summary>
    public static void SetBuildQueueLog(JsonTree queueEntry, int queue, string caller)
    {
        if (GlobalManager.main_actor == null || GlobalManager.main_actor.FindPropController() is not { } store
            || store.GetInt("debug_time") != 1)
            return;
        var uidk = store.GetString("lord.uidk");
        buildQueueLog.Clear().Append("queue:").Append(queue).Append(" idu:").Append(queueEntry.GetString("build_idu"))
            .Append(" st:")
            .Append(queueEntry.GetString("start_time")).Append(" et:").Append(queueEntry.GetString("time"))
            .Append(" ct:").Append(Now).Append(" path:").Append(caller).Append('\n');
        var line = buildQueueLog.ToString();
        Server.WithSilentErrors(() => Server.Request(
            "ClientAction2.setClientData",
            JsonTree.Create("error_msg", line, "error_level", 1, "platform", XUtil.GetRefPlatform(), "uidk", uidk,
                "uid", uidk,
                "version", VersionNo.core_version_string),
            null, showLoading: false, msg_block: false));
        Log.Info(line);
    }

    /// <summary>Called when an alliance member has helped. Updates the end time and shows who helped.</summary>
    public void OnUnionHelp(XEvent e)
    {
        if (JsonTree.ParseReceived(e.ps.GetString("msg"))?.GetSubJsonTree("info") is not { } help)
            return;
        var slotId = help.GetString("idu");
        var end = help.GetInt("end_time");
        var helper = Markup.Escape($"[{help.GetString("name")}] ");
        switch (help.GetInt("type"))
        {
            case HelpHealing:
                UpdateSoldierInTreatmentData(end, slotId);
                UIMgr.instance.ShowMessage(string.Format(Localization.Get("goddess_helpYousoldier"), helper), true);
                break;
            case HelpResearch:
                UpdateInstituteData(end, slotId);
                ShowHelpMessage("goddess_helpYouStudy", "technology_name_" + help.GetString("t_id"),
                    help.GetInt("t_lv"));
                break;
            case HelpBuilding:
                var queue = GetBuildQueue(slotId);
                UpdateBuildQueueData(end, slotId);
                if (GetBuildQueueData(queue) is { } entry)
                    SetBuildQueueLog(entry, queue, "1118");
                SetTiemrFreeBuilding(help.GetInt("b_lv") - 1, slotId, end);
                ShowHelpMessage("goddess_helpYouBuild2", BuildingIdFindBuildingName(help.GetString("b_id")),
                    help.GetInt("b_lv"));
                break;
        }

        void ShowHelpMessage(string messageKey, string nameKey, int level) =>
            UIMgr.instance.ShowMessage(
                string.Format(Localization.Get(messageKey), helper, $"{Localization.Get(nameKey)} Lv.{level}"), true);
    }
}
