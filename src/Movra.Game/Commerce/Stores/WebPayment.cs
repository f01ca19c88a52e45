namespace Movra.Game;

/// <summary>Paying on a page in the browser. The game learns of the payment from its own server only.</summary>
public static class WebPayment
{
    /// <summary>What a purchase ends with when the region names no page.</summary>
    public const string NotOpen = "s_recharge_not_open";

    /// <summary>A text as a value in an address.</summary>
    public static string Encode(string text) => XUtil.UrlEncode(XUtil.Base64Encode(text));

    /// <summary>
    /// Opens a pay page and has the order polled for; false when the address is none that may be opened.
    /// </summary>
    /// <param name="view">Shows the page within the game; without one it is the browser's.</param>
    public static bool Open(string address, JsonTree order, Action<string>? view = null)
    {
        if (view != null)
            view(address);
        else if (!DeviceInfo.Current.OpenUrl(address))
            return false;
        GlobalManager.instance.eventService.FireEvent("pay_on_success", order);
        return true;
    }
}
