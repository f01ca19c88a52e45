namespace Movra.Game;

/// <summary>The cell of the institute. It shows the running research, or that there is none.</summary>
public class XQueueItemTech : XQueueItemBase
{
    private const string Icon = "research";
    private const string InstituteSlotId = "20";
    private const int SpeedUpItemType = 14;

    public override void ShowUI()
    {
        if (!Object.ActiveInHierarchy)
            return;
        if (data is null)
        {
            data = JsonTree.Create("type", (int)QueueItemType.Tech);
            return;
        }
        base.ShowUI();
        RunAndLogErrors(Draw);
    }

    public override void UpdateUI(XEvent e)
    {
        if (e == XEvent.Empty || e.ps.GetInt("type") == (int)QueueItemType.Tech)
            ShowUI();
    }

    public override void ShowArrwo(XEvent e)
    {
        if (e.ps.GetInt("type") == (int)QueueItemType.Tech)
            ShowArrowToTarget();
    }

    private static void VisitInstitute()
    {
        if (!City.isUnlockBuilding(InstituteSlotId))
        {
            UIMgr.instance.ShowMessage(
                string.Format(CultureInfo.InvariantCulture, Localization.Get("unlock_condition"),
                    Localization.Get("build_name_B19")),
                true);
        }
        else if (City.GetBuildIduById("B19") is { Length: > 0 } slotId)
        {
            ZhuChengCityController.MoveToBuildIdu(slotId, () => UIInstituteTech.OpenForTask(slotId), true);
        }
    }

    private void Draw()
    {
        var institute = City.FindInstitute();
        var isBusy = institute is not null && Now < institute.GetInt("buildCfg.end_time");
        Player.GetGuideController().SetHandleState("queue.institute", !isBusy);
        if (isBusy)
        {
            ShowResearch(institute!.GetString("build_idu"), institute.GetSubJsonTree("buildCfg")!);
            return;
        }
        if (institute is not null)
            City.CheckTechUpgradeOver(institute.GetString("build_idu"));
        ShowIdle(QueueItemType.Tech, Icon, "Maincity_253", VisitInstitute);
    }

    private void ShowResearch(string slotId, JsonTree research)
    {
        var (techId, level, endTime) =
            (research.GetString("tech_id"), research.GetInt("tech_lv"), research.GetInt("end_time"));
        var row = ZubCityController.FindInstituteTechData(techId);
        var totalSeconds = row.GetInt($"{techId}.{level}.need_time");
        Cell.ShowRunning(Icon, $"{Localization.Get(ZubCityController.FindTechName(techId))} Lv.{level}",
            endTime - Now, totalSeconds);
        if (StartCountdown(endTime - Now, FinishAtEnd))
            Cell.SetAction(XQueueCell.FreeSprite, Finish);
        else if (Player.GetUnionController().CanHelpBuilding(slotId, ZubCityController.HelpResearch))
            Cell.SetAction(XQueueCell.AskHelpSprite, () => City.HelpBuildingRequest(slotId, "2", null));
        else if (Player.GetUnionController().CanHelpJoinUnion(slotId, ZubCityController.HelpResearch))
            OfferToJoinUnion();
        else
            Cell.SetAction(XQueueCell.SpeedUpSprite,
                () => UIUseSpeedItem.Show(SpeedUpItemType, endTime, totalSeconds, slotId, SpeedUp, true, true));
        RequestArrow(QueueItemType.Tech, QueueItemType.None_AlreadyShow_Building,
            JsonTree.Create("isShow", true, "type", (int)QueueItemType.Tech));

        void Finish() => City.FreeStudyTech(row.GetInt("tech_type"), techId, slotId, null, true);

        void FinishAtEnd()
        {
            ZubBridge.WithBackgroundRequests(Finish);
            Refresh();
        }

        void SpeedUp(JsonTree choice) => City.AccelTechnology(
            choice.GetString("itemId"), choice.GetInt("use_num"), slotId, SpeedUpItemType,
            new XUIEventCallback(this, reply =>
            {
                if (reply.GetInt("end_time") is >= 1 and var newEnd
                    && newEnd - Now < Player.GetMainActorController().vip_free_time)
                    Finish();
            }));
    }
}
