namespace Movra.Game;

/// <summary>
/// How long a new rally gathers, and whether it waits for those who are late. Its callers have made the checks.
/// </summary>
public class UIWorldRallySelectTime : WorldScreen
{
    private const string On = "ON";

    private int m_time;

    private UIToggleEx m_switchOnTime => xWidget<UIToggleEx>("SwitchOnTime");

    public static void Show(int k, int x, int y, JsonTree? PresetData) =>
        Open("WorldRallySelectTimeUI", "data", MapRecords.At(k, x, y), "PresetData", PresetData);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OK", ChooseTroops);
    }

    protected override void Draw()
    {
        var waits = ConfigManager.Table("kelda_aggregation");
        SetText("pos", PlaceText(Args.SubTree("data")));
        Select([.. waits.Keys.Select(key => waits.GetInt(key))], 0);
        m_switchOnTime.SetTab(On);
    }

    private void Select(List<int> waits, int chosen)
    {
        m_time = waits.ElementAtOrDefault(chosen);
        List("TimeList").Fill(waits.Index(), (item, wait) =>
        {
            item.SetText("Label", Clock(wait.Item));
            item.SetActive("check", wait.Index == chosen);
            item.SetListener(() => Select(waits, wait.Index));
        });
    }

    private void ChooseTroops()
    {
        var place = Args.SubTree("data");
        var seconds = m_time;
        var isOnTime = m_switchOnTime.currentTab?.Object.Name == On;
        var (k, x, y) = place.Place();
        UISelectArmyToMarch.Show(
            MARCH_TP.MARCH_TP_MASS_PUBLISH, place,
            formation => World.ReqMarchOut(k, x, y, MARCH_TP.MARCH_TP_MASS_PUBLISH, "", formation, lastTime: seconds,
                onTime: isOnTime),
            null, Args.GetSubJsonTree("PresetData"));
        CloseUI();
    }
}
