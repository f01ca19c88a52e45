namespace Movra.Game;

/// <summary>Countdowns to a moment of the server's clock.</summary>
public static class CountdownEx
{
    private static int Now => TimeMgr.instance.GetTimeStamp();

    /// <param name="tick">Hears the seconds left, at once and each second.</param>
    public static void RunUntil(this XCountdown countdown, int end, StdCallbackFunc? ended, Action<int>? tick = null)
    {
        var left = end - Now;
        tick?.Invoke(left);
        countdown.StartCountdownTimer(left, XCountdown.GetModeBySeconds(left), 1, () => tick?.Invoke(end - Now), ended);
    }

    /// <summary>Runs a bar with a countdown in it.</summary>
    /// <param name="fills">Whether it shows what has passed of the total, or what is left.</param>
    public static void RunUntil(this ProgressBar bar, int end, int total, bool fills, StdCallbackFunc ended) =>
        bar.Object.NeedInChildren<XCountdown>().RunUntil(
            end, ended, left => bar.Value = (float)(fills ? total - left : left) / Math.Max(1, total));
}
