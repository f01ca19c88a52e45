/*
 * Polls the battle's remaining seconds and rewrites its label when they change, rather than
 * counting by itself. StartCountdown sets the format and starts the updates, which also start the
 * red flashing near the end if it is enabled.
 */
namespace Movra.Game;

/// <summary>A label with the remaining time of the battle.</summary>
public class XBattleTimeCountDown : XUIBehaviour
{
    private const int FlashSeconds = 5;

    private XCountdown.MODE m_mode;
    private Tween? m_flashTween;
    private int m_shownSeconds;

    public string before_string { get; set; } = "";

    /// <summary>Whether the label flashes red in the last seconds.</summary>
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
        m_flashTween?.Stop();
        // Stopping the tween can leave the label partly red, so the color is reset.
        Label.Color = Color.White;
        m_flashTween = b ? Tween.Tint(Object, new Color(1, 0, 0), 0.5f).Repeat(-1, pingPong: true) : null;
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        if (GetRemainingSeconds() == m_shownSeconds)
            return;
        ShowTime();
        // The null check keeps a running flash from starting over with every new second.
        if (flash && m_shownSeconds <= FlashSeconds && m_flashTween is null)
            FlashLabel(true);
    }

    private void ShowTime() =>
        Label.Text = XCountdown.GetTimeString(m_mode, m_shownSeconds = GetRemainingSeconds(), before_string, "");
}
