namespace Movra.Game;

// Offers that are available for a limited time.
public partial class UIMain
{
    /// <summary>
    /// Returns the remaining seconds of an offer, or 0 if the feature isn't an offer. Most offers store their end,
    /// "last_time", in seconds since the login.
    /// </summary>
    private static int GetOfferSeconds(string id)
    {
        if (id == "GIFT")
            return Store.GetInt("payment_first.quick_last_time") - Now;
        if (FindOfferPath(id) is not { } offerPath)
            return 0;
        var endAfterLogin = Store.GetInt(offerPath + ".last_time");
        return endAfterLogin < 1 ? 0 : endAfterLogin + TimeMgr.instance.LoginTime - Now;
    }

    private static string? FindOfferPath(string id) => id switch
    {
        "KINGDOM_SALE" => "kingdomSale",
        "AVENGER" => "revenge_pay",
        "RESTORE" => "restore_pay",
        "FLASH_SALE" => "panic_buying",
        _ => null,
    };

    /// <summary>
    /// Ends an offer and updates the entrances. Where this changes the property store, the change triggers the update.
    /// </summary>
    private void EndOffer(string id)
    {
        switch (FindOfferPath(id))
        {
            case null:
                UpdateFunctionButton();
                break;
            case "kingdomSale":
                Store.UpdatePropertySet(new JsonTree { ["kingdomSale"] = false });
                break;
            case "panic_buying":
                Store.SetInt("panic_buying.last_time", 0);
                break;
            case { } offerPath:
                Store.UpdatePropertySet(
                    new JsonTree { [offerPath + ".pay_id"] = null, [offerPath + ".last_time"] = null });
                break;
        }
    }

    /// <summary>Called when the server makes an offer after an attack on the player's castle.</summary>
    private static void OnOffer(XEvent e)
    {
        var offerPath =
            e.ps.GetString("type") switch { "avenge" => "revenge_pay", "restore" => "restore_pay", _ => null };
        if (offerPath is null)
            return;
        var endAfterLogin = Now + e.ps.GetInt("lastTime") - TimeMgr.instance.LoginTime;
        Store.UpdatePropertySet(new JsonTree
        {
            [offerPath] = JsonTree.Create(
                "pay_id", e.ps.GetString("payId"), "last_time", endAfterLogin.ToString(CultureInfo.InvariantCulture),
                "buy_num", e.ps.GetInt("buyNum")),
        });
    }
}
