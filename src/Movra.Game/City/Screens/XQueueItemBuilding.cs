namespace Movra.Game;

/// <summary>A builder: what he builds, or that he is free.</summary>
public class XQueueItemBuilding : XQueueItemBase
{
    public override void ShowUI()
    {
        if (data is not { } work)
        {
            ShowIdle("Maincity_252");
            return;
        }
        var building = work.GetSubJsonTree("building")!;
        var level = building.GetInt("build_lv") + 1;
        xLabel("name")!.Text = $"{Localization.Get("build_name_" + building.GetString("build_id"))} Lv.{level}";
        var left = work.GetInt("buildQueue.time") - TimeMgr.instance.GetTimeStamp();
        xWidget<XCountdown>("time")!.StartCountdown(left, XCountdown.GetModeBySeconds(left), null, true, "FFFFFF");
    }
}
