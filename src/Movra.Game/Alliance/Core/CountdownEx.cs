namespace Movra.Game;

/// <summary>Extension methods that run a countdown until a given server time.</summary>
public static class CountdownEx
{
    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <param name="tick">Called with the remaining seconds, at once and then every second.</param>
    public static void RunUntil(this XCountdown countdown, int end, StdCallbackFunc? ended, Action<int>? tick = null)
    {
        var secondsLeft = end - Now;
        tick?.Invoke(secondsLeft);
        countdown.StartCountdownTimer(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), 1, () =>
            tick?.Invoke(end - Now), ended);
    }

    /// <summary>Runs the countdown inside a progress bar, and moves the bar with it.</summary>
    /// <param name="showsElapsed">True if the bar shows the elapsed time, false if it shows the remaining time.</param>
    public static void RunUntil(this ProgressBar bar, int end, int total, bool showsElapsed, StdCallbackFunc ended) =>
        bar.Object.NeedInChildren<XCountdown>().RunUntil(
            end, ended, secondsLeft =>
                bar.Value = (float)(showsElapsed ? total - secondsLeft : secondsLeft) / Math.Max(1, total));
}
