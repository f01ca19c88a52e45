namespace Movra.Game;

/// <summary>A timed bar that empties unless told otherwise.</summary>
public class XCountDownSlideBar : TimedSlideBar
{
    public void StartCountDown(int seconds) => StartCountDown(seconds, true);

    /// <param name="isCountDown">On to empty, off to fill.</param>
    public void StartCountDown(int seconds, bool isCountDown) => SlideWhole(seconds, !isCountDown);

    /// <summary>Runs through the last seconds of a longer time.</summary>
    /// <param name="isCountDown">On to show what is left and empty, off to show what has passed and fill.</param>
    public void StartCountDown(int seconds, int totalSeconds, bool isCountDown) =>
        SlideRest(seconds, totalSeconds, isCountDown);

    /// <inheritdoc cref="TimedSlideBar.SetFormat"/>
    public void FormatBarInfoText(XCountDownTextFormat? cb) => SetFormat(cb is null ? null : cb.Invoke);
}
