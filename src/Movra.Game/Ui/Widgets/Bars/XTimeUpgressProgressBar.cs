/*
 * Turns a job's start and end timestamps into the seconds left and the total that drive the child
 * bar. An upgrade empties the bar and reloads through a countdown, while trap production fills it
 * and is read once per call.
 */
namespace Movra.Game;

/// <summary>
/// Shows the progress of a job in the city: the upgrade of a building or the production of traps. The bar is hidden
/// while there is no such job.
/// </summary>
[RequiresChild("timeProgress", typeof(XProgressSlideBar))]
public sealed class XTimeUpgressProgressBar : XUIBehaviour
{
    public void SetBuildingProgressInfo(ZubCityController city, string slotId, string buildingId)
    {
        var job = city.TryGetBuildOnUpgradeQueenData(slotId);
        Object.SetActive(job != null);
        if (job is null)
            return;
        var endTime = job.GetInt("time");
        // An upgrade that is overdue but still listed counts as 0 seconds left and stays visible.
        var secondsLeft = Math.Max(0, endTime - TimeMgr.instance.GetTimeStamp());
        FindWidget<XProgressSlideBar>("timeProgress")?.StartProgress(secondsLeft, endTime - job.GetInt("start_time"),
            true);
        xLabel("name").SetTextKey("build_name_" + buildingId);
        FindWidget<XCountdown>("xcountDown")
            ?.StartCountdown(secondsLeft, () => SetBuildingProgressInfo(city, slotId, buildingId));
    }

    public void SeTraptProgressInfo(ZubCityController city)
    {
        var job = city.GetTrapdata;
        // Without a job the end time counts as 0, so the result is negative and the bar hides.
        var secondsLeft = (job?.GetInt("end_time") ?? 0) - TimeMgr.instance.GetTimeStamp();
        Object.SetActive(secondsLeft > 0);
        if (job is null || secondsLeft <= 0)
            return;
        // A job from 100 to 160 gives 45 of 60 seconds at time 115, so the bar starts a quarter
        // full.
        FindWidget<XProgressSlideBar>("timeProgress")
            ?.StartProgress(secondsLeft, job.GetInt("end_time") - job.GetInt("start_time"), false);
        var (trapId, count) = job.GetSubJsonTree("traps_list")?.LastOrDefault() ?? default;
        if (FindWidget<Label>("name") is { } name)
            name.Text = Localization.NameValue(Localization.Get("arms_name_" + trapId), count ?? 0);
    }
}
