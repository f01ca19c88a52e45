namespace Movra.Game;

/// <summary>
/// Updates the price shown in an open dialog while it falls with time, such as the price of finishing work at once.
/// </summary>
internal static class FallingPrice
{
    /// <summary>
    /// Passes the current price to <paramref name="show"/> every second. Closes the dialog once the price is 0.
    /// </summary>
    /// <param name="price">Returns the current price. If null, the price is fixed and isn't updated.</param>
    public static void UpdatePriceEverySecond(this XUI question, Func<int>? price, Action<int> show)
    {
        var timer = question.uiName + nameof(UpdatePriceEverySecond);
        if (price is null)
            TimerMgr.instance.RemoveTimer(timer);
        else
            TimerMgr.instance.SetDelayTimer(question, timer, 1, () =>
            {
                if (price() is > 0 and var now)
                {
                    show(now);
                    question.UpdatePriceEverySecond(price, show);
                }
                else
                {
                    question.CloseUI();
                }
            });
    }
}
