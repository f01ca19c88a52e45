namespace Movra.Game;

/// <summary>
/// Opens payment pages in the browser. The game learns only from its own server whether an order was paid.
/// </summary>
public static class WebPayment
{
    /// <summary>The result of a purchase for which the region's settings contain no payment page.</summary>
    public const string NoPaymentPage = "s_recharge_not_open";

    /// <summary>Encodes a text as a value in a URL.</summary>
    public static string Encode(string text) => XUtil.UrlEncode(XUtil.Base64Encode(text));

    /// <summary>
    /// Opens a payment page and starts polling for the order. Returns false if the URL can't be opened.
    /// </summary>
    /// <param name="openPage">Opens the page within the game; null to use the browser.</param>
    public static bool Open(string url, JsonTree order, Action<string>? openPage = null)
    {
        if (openPage != null)
            openPage(url);
        else if (!DeviceInfo.Current.OpenUrl(url))
            return false;
        GlobalManager.instance.eventService.FireEvent("pay_on_success", order);
        return true;
    }
}
