namespace Movra.Game;

/// <summary>
/// Lets the player choose how long a new rally gathers troops, and whether it waits for late ones. Callers must check
/// first that the player can start a rally.
/// </summary>
public class UIWorldRallySelectTime : WorldScreen
{
    private const string OnTimeTab = "ON";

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
        m_switchOnTime.SetTab(OnTimeTab);
    }

    private void Select(List<int> gatherTimes, int selectedIndex)
    {
        m_time = gatherTimes.ElementAtOrDefault(selectedIndex);
        List("TimeList").Fill(gatherTimes.Index(), (item, option) =>
        {
            item.SetText("Label", FormatDuration(option.Item));
            item.SetActive("check", option.Index == selectedIndex);
            item.SetListener(() => Select(gatherTimes, option.Index));
        });
    }

    private void ChooseTroops()
    {
        var target = Args.SubTree("data");
        var seconds = m_time;
        var isOnTime = m_switchOnTime.currentTab?.Object.Name == OnTimeTab;
        var (k, x, y) = target.GetPosition();
        UISelectArmyToMarch.Show(
            MARCH_TP.MARCH_TP_MASS_PUBLISH, target,
            formation => World.ReqMarchOut(k, x, y, MARCH_TP.MARCH_TP_MASS_PUBLISH, "", formation, lastTime: seconds,
                onTime: isOnTime),
            null, Args.GetSubJsonTree("PresetData"));
        CloseUI();
    }
}
