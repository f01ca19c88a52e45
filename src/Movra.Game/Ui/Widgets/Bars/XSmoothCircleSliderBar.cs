namespace Movra.Game;

/// <summary>A bar that is the shown part of a round sprite, its child "Foreground".</summary>
public sealed class XSmoothCircleSliderBar : XSmoothSlideBar
{
    private Sprite? m_circleSliderBar;

    private Sprite? Circle =>
        m_circleSliderBar != null ? m_circleSliderBar : m_circleSliderBar = Object.FindWidget<Sprite>("Foreground");

    public override void SetSlideValue(float value)
    {
        if (Circle is { } circle)
            circle.FillAmount = value;
    }

    public override float GetSlideValue() => Circle?.FillAmount ?? 0;
}
