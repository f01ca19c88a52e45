namespace Movra.Game;

/// <summary>One line of text in <see cref="UIAutoHiddenMessage"/>.</summary>
internal sealed class MsgData
{
    private readonly SceneObject m_go;
    private readonly Label? m_label;
    private readonly Sprite? m_icon;
    private float m_time;

    public MsgData(SceneObject msg_go)
    {
        m_go = msg_go;
        m_label = msg_go.GetSubObjectWidget<Label>("Label");
        m_icon = msg_go.GetSubObjectWidget<Sprite>("megSp");
        Clear();
    }

    public void Set(string text, float time, bool showIcon)
    {
        Update(text, time);
        m_icon?.Object.SetActive(showIcon);
    }

    /// <summary>
    /// Copies the text and the remaining time of a newer line. The icon isn't copied: only the newest line shows one.
    /// </summary>
    public void CopyFrom(MsgData newer) => Update(newer.m_label?.Text ?? "", newer.m_time);

    /// <summary>
    /// Reduces the remaining time and hides the line when it runs out. Returns whether the line is still shown.
    /// </summary>
    public bool CountDown(float seconds)
    {
        m_time -= seconds;
        if (m_time <= 0)
            Clear();
        return m_time > 0;
    }

    public void Clear()
    {
        Update("", 0);
        m_icon?.Object.SetActive(false);
    }

    private void Update(string text, float time)
    {
        if (m_label is not null)
            m_label.Text = text;
        m_time = time;
        m_go.SetActive(time > 0);
    }
}
