namespace Movra.Game;

/// <summary>
/// Shows the progress of a job in the city: the upgrade of a building or the production of traps. The bar is hidden
/// while there is no such job.
/// </summary>
[RequiresChild("timeProgress", typeof(XProgressSlideBar))]
public sealed class XTimeUpgressProgressBar : XUIBehaviour
{
    public void SetBuildingProgressInfo(ZubCityController m_zubCityCtrl, string build_idu, string build_id)
    {
        var job = m_zubCityCtrl.TryGetBuildOnUpgradeQueenData(build_idu);
        Object.SetActive(job != null);
        if (job is null)
            return;
        var end = job.GetInt("time");
        var left = Math.Max(0, end - TimeMgr.instance.GetTimeStamp());
        FindWidget<XProgressSlideBar>("timeProgress")?.StartProgress(left, end - job.GetInt("start_time"), true);
        xLabel("name").SetTextKey("build_name_" + build_id);
        FindWidget<XCountdown>("xcountDown")
            ?.StartCountdown(left, () => SetBuildingProgressInfo(m_zubCityCtrl, build_idu, build_id));
    }

    public void SeTraptProgressInfo(ZubCityController m_zubCityCtrl)
    {
        var job = m_zubCityCtrl.GetTrapdata;
        var left = (job?.GetInt("end_time") ?? 0) - TimeMgr.instance.GetTimeStamp();
        Object.SetActive(left > 0);
        if (job is null || left <= 0)
            return;
        FindWidget<XProgressSlideBar>("timeProgress")
            ?.StartProgress(left, job.GetInt("end_time") - job.GetInt("start_time"), false);
        var (trap, count) = job.GetSubJsonTree("traps_list")?.LastOrDefault() ?? default;
        if (FindWidget<Label>("name") is { } name)
            name.Text = Localization.NameValue(Localization.Get("arms_name_" + trap), count ?? 0);
    }
}
