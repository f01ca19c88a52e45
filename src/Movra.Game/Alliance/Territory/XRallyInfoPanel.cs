namespace Movra.Game;

/// <summary>
/// Shows the troops of one member in a rally, a garrison or a construction. While they are on the way, it also shows
/// their march.
/// </summary>
public sealed class XRallyInfoPanel : XUIBehaviour
{
    private JsonTree m_member = JsonTree.Empty;
    private int add_POINT_P;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>
    /// Returns the leader of a rally, garrison or construction, if it has one, and then the participants.
    /// </summary>
    public static List<JsonTree> GetMembers(JsonTree record) =>
        record.GetSubJsonTree("publisher") is { IsEmpty: false } publisher
            ? [publisher, .. record.GetSubJsonTreeList("participant")]
            : [.. record.GetSubJsonTreeList("participant")];

    /// <summary>
    /// Fills a list with a row for each member. Rows are reused, so that expanded rows stay expanded.
    /// </summary>
    public static void Fill(XList list, List<JsonTree> members, Action<XRallyInfoPanel, JsonTree> show)
    {
        list.Resize(members.Count);
        foreach (var (index, member) in members.Index())
            show(list[index].Object.Need<XRallyInfoPanel>(), member);
    }

    public static bool IsMarching(JsonTree member) => member.GetInt("endTime") > Now;

    /// <summary>Returns how many of a member's soldiers count as builders.</summary>
    public static int CountBuilders(JsonTree member) =>
        Math.Min(member.GetInt("sum"), ConfigManager.Table("kelda_rule").GetInt("union_build_person"));

    public void Show(JsonTree member, MemberRowOptions options)
    {
        m_member = member;
        xWidget<Picture>("head").Image = GlobalManager.main_actor!.GetMainActorController()
            .GetHeadSpriteName(member.GetString("head"));
        Object.SetText("name", Markup.Escape(member.GetString("name")));
        Object.SetText("RallyNum", member.GetInt("sum"));
        Object.SetText("Tip", Localization.Get(options.ArrivedKey));
        Object.SetActive("work", false);
        Object.SetActive("Withdraw", options.SendHome != null);
        xSubObject("Withdraw").SetListener(options.SendHome);
        xWidget<XList>("SoldierList").Fill(member.GetSubJsonTreeList("soldier"), static (line, soldiers) =>
        {
            line.GetWidget<Sprite>("SoldierIcon").SetSpriteName(soldiers.GetString("k"));
            line.SetText("SoldierName", Localization.Get("arms_name_" + soldiers.GetString("k")));
            line.SetText("SoldierNum", soldiers.GetInt("v"));
        });
        xWidget<XCountdown>("Process").StopCountDown();
        ShowProcess(options.ShowsMarch && IsMarching(member));
        if (xSubObject("Process").ActiveSelf)
            RunMarch(options);
    }

    /// <summary>Shows the number of the member's builders, and during a construction the score that he earns.</summary>
    public void ShowWork(string buildId, FlagState state)
    {
        add_POINT_P = ZubUnionController.GetUnionBuildingCfgById(buildId)?.GetInt("add_POINT_P") ?? 0;
        Object.SetActive("work", state is FlagState.FLAG_STATE_BUILDING or FlagState.FLAG_STATE_DAMAGE);
        Object.SetText("builderNum_lab", CountBuilders(m_member));
        Object.SetActive("personScore", state == FlagState.FLAG_STATE_BUILDING);
        if (state != FlagState.FLAG_STATE_BUILDING)
            return;
        m_waitInterval = 1;
        StartSmartUpdate();
        SmartUpdate();
    }

    protected override void SmartUpdate() => Object.SetText(
        "label_person_score",
        m_member.GetInt("MarchArriveTime") is > 0 and var arrival ? add_POINT_P * Math.Max(0L, Now - arrival) : 0);

    private void ShowProcess(bool isOnWay)
    {
        Object.SetActive("Process", isOnWay);
        Object.SetActive("SpeedUp", isOnWay);
        Object.SetActive("Tip", !isOnWay);
    }

    private void RunMarch(MemberRowOptions options)
    {
        var start = m_member.GetInt("startTime");
        var end = m_member.GetInt("endTime");
        var left = end - Now;
        var duration = start > 0 ? Math.Max(left, end - start) : left;
        var countdown = xWidget<XCountdown>("Process");
        // Starts the bar at the elapsed time, because this method runs again whenever the member's record is updated.
        xWidget<XProgressSlideBar>("Process").StartProgress(left, duration, false);
        countdown.stringFormatStr = Localization.Get("rally_function_26");
        countdown.StartCountdown(left, XCountdown.MODE.H_M_S, () =>
        {
            ShowProcess(false);
            options.Arrived?.Invoke();
        });
        xSubObject("SpeedUp").SetListener(() => UISpeedMarch.Show(
            m_member.GetString("marchId"), start, end, m_member.GetInt("marchTo"), m_member.GetInt("marchTp"),
            options.MassId, options.SpedUp));
    }
}
