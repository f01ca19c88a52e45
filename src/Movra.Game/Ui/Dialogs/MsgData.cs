namespace Movra.Game;

/// <summary>One line of <see cref="UIAutoHiddenMessage"/>.</summary>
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
        Write(text, time);
        m_icon?.Object.SetActive(showIcon);
    }

    /// <summary>Takes over the text and time of a newer line; only the newest shows an icon.</summary>
    public void Take(MsgData newer) => Write(newer.m_label?.Text ?? "", newer.m_time);

    /// <summary>True while the line is shown.</summary>
    public bool PassTime(float seconds)
    {
        m_time -= seconds;
        if (m_time <= 0)
            Clear();
        return m_time > 0;
    }

    public void Clear()
    {
        Write("", 0);
        m_icon?.Object.SetActive(false);
    }

    private void Write(string text, float time)
    {
        if (m_label is not null)
            m_label.Text = text;
        m_time = time;
        m_go.SetActive(time > 0);
    }
}
