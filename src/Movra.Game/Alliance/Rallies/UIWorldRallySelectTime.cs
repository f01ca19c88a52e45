namespace Movra.Game;

/// <summary>
/// Sets how long a new rally gathers, and whether it waits for troops that are late. The caller has already checked
/// that the player can start a rally.
/// </summary>
public class UIWorldRallySelectTime : WorldScreen
{
    private const string On = "ON";

    private int m_time;

    private UIToggleEx m_switchOnTime => xWidget<UIToggleEx>("SwitchOnTime");

    public static void Show(int k, int x, int y, JsonTree? PresetData) =>
        Open("WorldRallySelectTimeUI", "data", MapRecords.CreatePosition(k, x, y), "PresetData", PresetData);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OK", ChooseTroops);
    }

    protected override void Draw()
    {
        var gatherTimes = ConfigManager.Table("kelda_aggregation");
        SetText("pos", PositionText(Args.SubTree("data")));
        Select([.. gatherTimes.Keys.Select(key => gatherTimes.GetInt(key))], 0);
        m_switchOnTime.SetTab(On);
    }

    private void Select(List<int> gatherTimes, int chosen)
    {
        m_time = gatherTimes.ElementAtOrDefault(chosen);
        List("TimeList").Fill(gatherTimes.Index(), (item, wait) =>
        {
            item.SetText("Label", FormatDuration(wait.Item));
            item.SetActive("check", wait.Index == chosen);
            item.SetListener(() => Select(gatherTimes, wait.Index));
        });
    }

    private void ChooseTroops()
    {
        var place = Args.SubTree("data");
        var seconds = m_time;
        var isOnTime = m_switchOnTime.currentTab?.Object.Name == On;
        var (k, x, y) = place.GetPosition();
        UISelectArmyToMarch.Show(
            MARCH_TP.MARCH_TP_MASS_PUBLISH, place,
            formation => World.ReqMarchOut(k, x, y, MARCH_TP.MARCH_TP_MASS_PUBLISH, "", formation, lastTime: seconds,
                onTime: isOnTime),
            null, Args.GetSubJsonTree("PresetData"));
        CloseUI();
    }
}
