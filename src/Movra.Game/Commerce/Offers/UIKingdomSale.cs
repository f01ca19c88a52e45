/*
 * Passes the stored kingdomSale record itself as the screen's arguments, so Draw takes the pack,
 * the model and the end time from Args, and ShowOffer handles prices and countdown. Without a
 * record, Show logs an exception and opens nothing.
 */
namespace Movra.Game;

/// <summary>Sells the next pack of the series for new kingdoms.</summary>
public class UIKingdomSale : OfferScreen
{
    public static void Show()
    {
        if (Store.GetSubJsonTree("kingdomSale") is not { } offer)
        {
            var found = Store.GetString("kingdomSale") is { Length: > 0 } text ? text : "null";
            GlobalManager.LogException(
                new InvalidOperationException("Error from UIKingdomSale : [kingdomSale] is " + found));
            return;
        }
        // Draw appends this id to "preview_", which gives "preview_MM1".
        offer["id"] = "MM1";
        UIShowQueueMgr.instance.ShowUI("KingdomSaleUI", offer);
    }

    protected override void Draw()
    {
        var pack = new Pack(Args.GetString("pay_id"));
        var model = xWidget<XModelPreviewer>("girlModel");
        // The cast drops the fraction, so 250.9 shows as 250%.
        SetText("discount", $"{(int)pack.ValuePercent:N0}%");
        model.demoAnimList = ["Happy"];
        model.PreviewModel("preview_" + Args.GetString("id"), "model_MM1_1", 1, "", true,
            () => model.PlayAnimation("Happy"));
        ShowOffer(pack, SecondsLeft(Args), fliesIntoBag: false);
    }
}
