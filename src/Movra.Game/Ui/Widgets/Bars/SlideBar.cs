namespace Movra.Game;

/// <summary>
/// Base of progress bars whose value, from 0 to 1, changes over time. They can also show a text and change their
/// colour.
/// </summary>
public abstract class SlideBar : XUIBehaviour
{
    private ProgressBar? m_sliderBar;

    public enum STATE
    {
        START_SLIDE = 0,
        STOP_SLIDE = 1,
        PAUSED_SLIDE = 2,
    }

    public STATE m_state { get; protected set; } = STATE.STOP_SLIDE;

    /// <summary>The first progress bar on this object or its descendants.</summary>
    public ProgressBar? slideBar =>
        m_sliderBar != null ? m_sliderBar : m_sliderBar = Object.GetComponentInChildren<ProgressBar>();

    public virtual void SetSlideValue(float value)
    {
        if (slideBar is { } bar)
            bar.Value = value;
    }

    public virtual float GetSlideValue() => slideBar?.Value ?? 0;

    /// <summary>Shows the localised text of a key in the child "Label".</summary>
    public void SetTextKey(string key) => ShowLabel("Label").SetTextKey(key);

    public virtual void SetText(string text) => ShowText("Label", text);

    /// <summary>Changes the bar's colour by showing the sprite "Bar_" + <paramref name="colorName"/>.</summary>
    public void SetBarColor(string colorName) =>
        Object.FindWidget<Sprite>("Foreground").SetSpriteName("Bar_" + colorName);

    protected void ShowText(string child, string text)
    {
        if (ShowLabel(child) is { } label)
            label.Text = text;
    }

    private Label? ShowLabel(string child)
    {
        if (FindChild(child) is not { } labelObject)
            return null;
        labelObject.SetActive(true);
        return labelObject.GetComponentInChildren<Label>();
    }
}
