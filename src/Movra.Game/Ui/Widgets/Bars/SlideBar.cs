namespace Movra.Game;

/// <summary>A bar from 0 to 1 that moves, with a text and a colour.</summary>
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

    /// <summary>The first bar on the object or below it.</summary>
    public ProgressBar? slideBar =>
        m_sliderBar != null ? m_sliderBar : m_sliderBar = Object.GetComponentInChildren<ProgressBar>();

    public virtual void SetSlideValue(float value)
    {
        if (slideBar is { } bar)
            bar.Value = value;
    }

    public virtual float GetSlideValue() => slideBar?.Value ?? 0;

    /// <summary>Shows the child "Label" with the text of a key.</summary>
    public void SetTextKey(string key) => ShowLabel("Label").SetTextKey(key);

    public virtual void SetText(string text) => ShowText("Label", text);

    /// <summary>Gives the bar another colour, by its name in English.</summary>
    public void SetBarColor(string colorName) =>
        Object.FindWidget<Sprite>("Foreground").SetSpriteName("Bar_" + colorName);

    protected void ShowText(string child, string text)
    {
        if (ShowLabel(child) is { } label)
            label.Text = text;
    }

    private Label? ShowLabel(string child)
    {
        if (FindChild(child) is not { } shown)
            return null;
        shown.SetActive(true);
        return shown.GetComponentInChildren<Label>();
    }
}
