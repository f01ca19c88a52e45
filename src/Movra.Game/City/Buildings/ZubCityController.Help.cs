using System.Text;

namespace Movra.Game;

// Alliance members help each other to finish constructions, studies and healing sooner.
public partial class ZubCityController
{
    public const int HelpBuilding = 1;
    public const int HelpResearch = 2;
    public const int HelpHealing = 4;

    private static readonly StringBuilder buildQueueLog = new();

    private string HelpListPath => "group.help_list." + Lord.uidk;

    /// <summary>Asks the alliance to help with the construction, study or healing in a slot.</summary>
    /// <param name="type">The kind of help as text, such as "1" for a construction.</param>
    public void HelpBuildingRequest(string build_idu, string type, UIEventCallback? cb)
    {
        if (type != Text(HelpBuilding))
            Store.SetInt(BuildingMember(build_idu, "help"), 1);
        else if (GetBuildQueue(build_idu) is not 0 and var queue)
            Store.SetInt($"maincity.queue.{queue}.help", 1);
        UIMgr.instance.eventService.FireEvent("EVENT_HELP_STATE_CHANGE", JsonTree.Empty);
        Request("GroupAction.askGroupHelp", JsonTree.Create("build_idu", build_idu, "type", type), reply =>
        {
            UIMgr.instance.ShowMessage("goddess_allMembersIsRe");
            ReduceUpgradeTimeData(reply);
            cb?.Invoke(reply);
        });
    }

    /// <summary>Applies the earlier end times that result from alliance help.</summary>
    public void ReduceUpgradeTimeData(JsonTree? data)
    {
        Log.Info("step:0");
        if (data is not { IsEmpty: false })
            return;
        Log.Info("step:10");
        if (data.GetSubJsonTree("help_list") is not { } lists || !lists.ContainsKey(Lord.uidk))
            return;
        Log.Info("step:20");
        var list = lists.GetSubJsonTreeList(Lord.uidk);
        var changes = new JsonTree { [HelpListPath] = list };
        foreach (var help in list)
        {
            Log.Info("step:30");
            var (idu, end) = (help.GetString("idu"), help.GetInt("end_time"));
            switch (help.GetInt("type"))
            {
                case HelpBuilding when GetBuildQueueData(idu) is { } entry:
                    var (copy, queue) = (entry.Clone(), entry.GetInt("queue"));
                    copy.SetInt("time", end);
                    copy.SetInt("start_time", help.GetInt("start_time"));
                    changes["maincity.queue." + Text(queue)] = copy;
                    SetBuildQueueLog(copy, queue, "ReduceUpgradeTimeData");
                    break;
                case HelpResearch:
                    changes[BuildingMember(idu, "end_time")] = end;
                    break;
                case HelpHealing:
                    changes[BuildingMember(idu, "curetime")] = end;
                    break;
            }
            Log.Info("step:35");
        }
        Store.UpdatePropertySet(changes);
        Log.Info("step:40");
    }

    /// <summary>Removes the request for help with a construction, study or treatment that has ended.</summary>
    public void RemoveUnionHelp(int type, string build_idu)
    {
        if (type is not (HelpBuilding or HelpResearch or HelpHealing) || Group is not { IsEmpty: false })
            return;
        var list = Store.GetSubJsonTreeList(HelpListPath);
        var remaining = list.FindAll(help => help.GetInt("type") != type || help.GetString("idu") != build_idu);
        if (remaining.Count < list.Count)
            Store.UpdatePropertySet(new JsonTree { [HelpListPath] = remaining });
    }

    /// <summary>
    /// Sends a change to a building queue to the server's log, if the server has enabled this to debug construction
    /// times.
    /// </summary>
    public static void SetBuildQueueLog(JsonTree jst, int index, string path)
    {
        if (GlobalManager.main_actor == null || GlobalManager.main_actor.FindPropController() is not { } store
            || store.GetInt("debug_time") != 1)
            return;
        var uidk = store.GetString("lord.uidk");
        buildQueueLog.Clear().Append("queue:").Append(index).Append(" idu:").Append(jst.GetString("build_idu"))
            .Append(" st:")
            .Append(jst.GetString("start_time")).Append(" et:").Append(jst.GetString("time")).Append(" ct:").Append(Now)
            .Append(" path:").Append(path).Append('\n');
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
        if (JsonTree.ParseReceived(e.ps.GetString("msg"))?.GetSubJsonTree("info") is not { } info)
            return;
        var idu = info.GetString("idu");
        var end = info.GetInt("end_time");
        var helper = Markup.Escape($"[{info.GetString("name")}] ");
        switch (info.GetInt("type"))
        {
            case HelpHealing:
                UpdateSoldierInTreatmentData(end, idu);
                UIMgr.instance.ShowMessage(string.Format(Localization.Get("goddess_helpYousoldier"), helper), true);
                break;
            case HelpResearch:
                UpdateInstituteData(end, idu);
                ShowHelpMessage("goddess_helpYouStudy", "technology_name_" + info.GetString("t_id"),
                    info.GetInt("t_lv"));
                break;
            case HelpBuilding:
                var queue = GetBuildQueue(idu);
                UpdateBuildQueueData(end, idu);
                if (GetBuildQueueData(queue) is { } entry)
                    SetBuildQueueLog(entry, queue, "1118");
                SetTiemrFreeBuilding(info.GetInt("b_lv") - 1, idu, end);
                ShowHelpMessage("goddess_helpYouBuild2", BuildingIdFindBuildingName(info.GetString("b_id")),
                    info.GetInt("b_lv"));
                break;
        }

        void ShowHelpMessage(string text, string work, int level) =>
            UIMgr.instance.ShowMessage(
                string.Format(Localization.Get(text), helper, $"{Localization.Get(work)} Lv.{level}"), true);
    }
}
