namespace Movra.Game;

/// <summary>
/// Updates the price shown in an open dialog. The price of skipping a waiting time falls every second.
/// </summary>
internal static class FallingPrice
{
    /// <summary>
    /// Passes the current price to <paramref name="showPrice"/> every second. Closes the dialog once the price is 0.
    /// </summary>
    /// <param name="getPrice">Returns the current price. If null, the price is fixed and isn't updated.</param>
    public static void UpdatePriceEverySecond(this XUI dialog, Func<int>? getPrice, Action<int> showPrice)
    {
        var timerName = dialog.uiName + nameof(UpdatePriceEverySecond);
        if (getPrice is null)
            TimerMgr.instance.RemoveTimer(timerName);
        else
            TimerMgr.instance.SetDelayTimer(dialog, timerName, 1, () =>
            {
                if (getPrice() is > 0 and var currentPrice)
                {
                    showPrice(currentPrice);
                    dialog.UpdatePriceEverySecond(getPrice, showPrice);
                }
                else
                {
                    dialog.CloseUI();
                }
            });
    }
}
