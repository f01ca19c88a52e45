namespace Movra.Game;

/// <summary>The institute, where nothing is being studied.</summary>
public class XQueueItemTech : XQueueItemBase
{
    private const string Slot = "20";

    public override void ShowUI()
    {
        if (!Object.ActiveInHierarchy)
            return;
        base.ShowUI();
        ShowIdle(QueueItemType.Tech, "Maincity_253");
        Player.GetGuideController()!.SetHandleState("queue.institute", true);
        Object.SetListener(() =>
        {
            if (City.isUnlockBuilding(Slot))
                ZhuChengCityController.MoveToBuildIdu(Slot, null, true);
            else
                UIMgr.instance.ShowMessage(
                    string.Format(CultureInfo.InvariantCulture, Localization.Get("unlock_condition"), Localization.Get("build_name_B19")), true);
        });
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
}
