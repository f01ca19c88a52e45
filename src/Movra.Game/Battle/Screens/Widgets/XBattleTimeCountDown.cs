namespace Movra.Game;

/// <summary>A label with the time that is left of the battle.</summary>
public class XBattleTimeCountDown : XUIBehaviour
{
    private const int FlashFrom = 5;

    private XCountdown.MODE m_mode;
    private Tween? m_flashing;
    private int m_shown;

    public string before_string { get; set; } = "";

    /// <summary>It flashes red in the last seconds.</summary>
    public bool flash { get; set; }

    private Label Label => Object.Need<Label>();

    public static int GetRemainingSeconds() => GlobalManager.instance.currentBattleState?.remainingBattleTime ?? 0;

    public void StartCountdown(XCountdown.MODE mode)
    {
        m_mode = mode;
        FlashLabel(false);
        ShowTime();
        StartSmartUpdate();
    }

    public void FlashLabel(bool b)
    {
        m_flashing?.Stop();
        Label.Color = Color.White;
        m_flashing = b ? Tween.Tint(Object, new Color(1, 0, 0), 0.5f).Repeat(-1, pingPong: true) : null;
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        if (GetRemainingSeconds() == m_shown)
            return;
        ShowTime();
        if (flash && m_shown <= FlashFrom && m_flashing is null)
            FlashLabel(true);
    }

    private void ShowTime() =>
        Label.Text = XCountdown.GetTimeString(m_mode, m_shown = GetRemainingSeconds(), before_string, "");
}
