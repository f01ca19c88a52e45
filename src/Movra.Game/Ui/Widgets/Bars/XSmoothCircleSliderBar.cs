namespace Movra.Game;

/// <summary>A round progress bar. Its value is the visible fraction of the sprite "Foreground".</summary>
public sealed class XSmoothCircleSliderBar : XSmoothSlideBar
{
    private Sprite? m_circle;

    private Sprite? Circle =>
        m_circle != null ? m_circle : m_circle = Object.FindWidget<Sprite>("Foreground");

    public override void SetSlideValue(float value)
    {
        if (Circle is { } circle)
            circle.FillAmount = value;
    }

    public override float GetSlideValue() => Circle?.FillAmount ?? 0;
}
