namespace Movra.Game;

/// <summary>Shows the current time of the device.</summary>
public sealed class XClockLabel : Component
{
    private Label? m_label;
    private int m_shownSecond = -1;

    protected override void OnStarted() => m_label = Object.GetComponent<Label>();

    protected override void OnFrame()
    {
        var now = DeviceClock.Now;
        if (m_label == null || now.Second == m_shownSecond)
            return;
        m_shownSecond = now.Second;
        m_label.Text = now.ToString("HH:mm:ss", CultureInfo.InvariantCulture);
    }
}
