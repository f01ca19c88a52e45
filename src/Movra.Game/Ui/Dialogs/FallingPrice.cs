namespace Movra.Game;

/// <summary>Questions about a price that falls while the player thinks, like that of ending work at once.</summary>
internal static class FallingPrice
{
    /// <summary>Shows the price of each second. Once nothing is left to pay, the question goes.</summary>
    /// <param name="price">Null for one that stays.</param>
    public static void FollowPrice(this XUI question, Func<int>? price, Action<int> show)
    {
        var timer = question.uiName + nameof(FollowPrice);
        if (price is null)
            TimerMgr.instance.RemoveTimer(timer);
        else
            TimerMgr.instance.SetDelayTimer(question, timer, 1, () =>
            {
                if (price() is > 0 and var now)
                {
                    show(now);
                    question.FollowPrice(price, show);
                }
                else
                {
                    question.CloseUI();
                }
            });
    }
}
