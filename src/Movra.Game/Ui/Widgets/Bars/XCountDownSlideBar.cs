namespace Movra.Game;

/// <summary>A timed bar that empties by default.</summary>
public class XCountDownSlideBar : TimedSlideBar
{
    public void StartCountDown(int seconds) => StartCountDown(seconds, true);

    /// <param name="isCountDown">True to empty the bar, false to fill it.</param>
    public void StartCountDown(int seconds, bool isCountDown) => SlideFullRange(seconds, !isCountDown);

    /// <summary>Continues a countdown with the given number of seconds left.</summary>
    /// <param name="isCountDown">True to start at the remaining time and empty the bar, false to start at the elapsed
    /// time and fill it.</param>
    public void StartCountDown(int seconds, int totalSeconds, bool isCountDown) =>
        SlideRemaining(seconds, totalSeconds, isCountDown);

    /// <inheritdoc cref="TimedSlideBar.SetFormat"/>
    public void FormatBarInfoText(XCountDownTextFormat? cb) => SetFormat(cb is null ? null : cb.Invoke);
}
