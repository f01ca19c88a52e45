namespace Movra.Game;

/// <summary>Shows how many more soldiers an ally's embassy can take.</summary>
public class UIWorldSupportAlly : WorldScreen
{
    public const string Screen = "WorldSupportAllyUI";

    private int m_now, m_max;

    private JsonTree data => Args.SubTree("data");

    /// <param name="data">The location of the ally's castle.</param>
    /// <param name="opened">Called after the screen has opened.</param>
    public static void Show(JsonTree data, StdCallbackFunc? opened = null)
    {
        if (World.CheckIsSameKingdom(data, true))
            ConfirmWar(() =>
            {
                Open(Screen, "data", data);
                opened?.Invoke();
            });
    }

    [Callable]
    public void UpdateUI(JsonTree reply)
    {
        (m_now, m_max) = (reply.GetInt("now"), reply.GetInt("max"));
        xWidget<ProgressBar>("supportPro").Value = m_max == 0 ? 0 : (float)m_now / m_max;
        SetText("SupportLimit", NumberFormat.Fraction(m_now, m_max));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("SupportBtn", () =>
        {
            var (k, x, y) = data.GetPosition();
            if (!Check(m_max > 0, "Maincity_204") || !Check(m_now < m_max, "rally_function_48"))
                return;
            CloseUI();
            UISelectArmyToMarch.ShowSupport(
                MapRecords.CreatePosition(k, x, y), m_max - m_now,
                formation => SendMarch(MapRecords.CreatePosition(k, x, y), MARCH_TP.MARCH_TP_HELP, formation));
        });
    }

    protected override void Draw()
    {
        var (k, x, y) = data.GetPosition();
        SetText("pos", PositionText(data));
        UpdateUI(JsonTree.Empty);
        World.ReqFriendsHelp(k, x, y);
        Poll(() => World.ReqFriendsHelp(k, x, y));
    }
}
