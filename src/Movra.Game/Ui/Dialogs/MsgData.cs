namespace Movra.Game;

/// <summary>One line of text in <see cref="UIAutoHiddenMessage"/>.</summary>
internal sealed class MsgData
{
    private readonly SceneObject m_object;
    private readonly Label? m_label;
    private readonly Sprite? m_icon;
    private float m_secondsLeft;

    public MsgData(SceneObject lineObject)
    {
        m_object = lineObject;
        m_label = lineObject.GetSubObjectWidget<Label>("Label");
        m_icon = lineObject.GetSubObjectWidget<Sprite>("megSp");
        Clear();
    }

    public void Set(string text, float seconds, bool showIcon)
    {
        Update(text, seconds);
        m_icon?.Object.SetActive(showIcon);
    }

    /// <summary>
    /// Copies the text and the remaining time of a newer line. The icon isn't copied: only the newest line shows one.
    /// </summary>
    public void CopyFrom(MsgData newerLine) => Update(newerLine.m_label?.Text ?? "", newerLine.m_secondsLeft);

    /// <summary>
    /// Reduces the remaining time and hides the line when it runs out. Returns whether the line is still shown.
    /// </summary>
    public bool CountDown(float seconds)
    {
        m_secondsLeft -= seconds;
        if (m_secondsLeft <= 0)
            Clear();
        return m_secondsLeft > 0;
    }

    public void Clear()
    {
        Update("", 0);
        m_icon?.Object.SetActive(false);
    }

    private void Update(string text, float seconds)
    {
        if (m_label is not null)
            m_label.Text = text;
        m_secondsLeft = seconds;
        m_object.SetActive(seconds > 0);
    }
}
