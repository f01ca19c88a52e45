namespace Movra.Game;

/// <summary>Offers that last for some time.</summary>
public partial class UIMain
{
    /// <summary>
    /// The seconds that an offer still lasts; 0 for what is none. Its record counts from the login on.
    /// </summary>
    private static int OfferSeconds(string id)
    {
        if (id == "GIFT")
            return Store.GetInt("payment_first.quick_last_time") - Now;
        if (RecordOf(id) is not { } record)
            return 0;
        var left = Store.GetInt(record + ".last_time");
        return left < 1 ? 0 : left + TimeMgr.instance.LoginTime - Now;
    }

    private static string? RecordOf(string id) => id switch
    {
        "KINGDOM_SALE" => "kingdomSale",
        "AVENGER" => "revenge_pay",
        "RESTORE" => "restore_pay",
        "FLASH_SALE" => "panic_buying",
        _ => null,
    };

    /// <summary>The listeners of the records fill the areas anew.</summary>
    private void EndOffer(string id)
    {
        switch (RecordOf(id))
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
            case { } record:
                Store.UpdatePropertySet(new JsonTree { [record + ".pay_id"] = null, [record + ".last_time"] = null });
                break;
        }
    }

    /// <summary>The server makes an offer after a defeat or a loss.</summary>
    private static void OnOffer(XEvent e)
    {
        var record = e.ps.GetString("type") switch { "avenge" => "revenge_pay", "restore" => "restore_pay", _ => null };
        if (record is null)
            return;
        var end = Now + e.ps.GetInt("lastTime") - TimeMgr.instance.LoginTime;
        Store.UpdatePropertySet(new JsonTree
        {
            [record] = JsonTree.Create(
                "pay_id", e.ps.GetString("payId"), "last_time", end.ToString(CultureInfo.InvariantCulture),
                "buy_num", e.ps.GetInt("buyNum")),
        });
    }
}
