/*
 * Shows the missing item, its count and the total price, and buys exactly that count on a tap.
 * OnShow copies the arguments into fields, and the button's listener, which is set once in
 * OnStart, reads them at the time of the tap.
 */
namespace Movra.Game;

/// <summary>Offers to buy the items that the player is missing for an action.</summary>
public class UIBuyItemTip : XUI
{
    private const string SweepTicket = "BS1";

    private string buyItemId = "";
    private int buyItemCount;
    private StdCallbackFunc? cb;
    private string m_usualTip = "";

    /// <param name="cb">Called after the purchase.</param>
    public static void Show(string buyItemId, int buyItemCount, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI("BuyItemTipUI",
            JsonTree.Create("buyItemId", buyItemId, "buyItemCount", buyItemCount, "cb", cb));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        buyItemId = e.ps.GetString("buyItemId");
        buyItemCount = e.ps.GetInt("buyItemCount");
        cb = e.ps.GetObject("cb") as StdCallbackFunc;
        xWidget<XZubViewBox>("vb").SetItem(buyItemId, buyItemCount);
        // Restores the usual text for other items, because the label may still show the ticket
        // text from an earlier opening.
        xLabel("tipLbl").Text = buyItemId == SweepTicket
            ? string.Format(CultureInfo.InvariantCulture, Localization.Get("copy_tips12"), buyItemCount)
            : m_usualTip;
        // An item without a sell price shows 0; a price of 50 and a count of 3 show 150.
        xLabel("NeedDiamond").Text =
            $"{(EquipController.GetItemSellPrice(buyItemId)?.GetInt("D_purchase") ?? 0) * buyItemCount:N0}";
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Has to be read before OnShow first replaces the label's text.
        m_usualTip = xLabel("tipLbl").Text;
        xButton("btn")
            .SetListener(() => GlobalManager.main_actor!.GetZubItemController().BuyItems(buyItemId, buyItemCount, _ =>
            {
                // Closes before the callback, so that a callback may open this dialog again.
                CloseUI();
                cb?.Invoke();
            }, Vector3.Zero));
    }
}
