/*
 * Presents the diamonds and items of a purchased pack under a description chosen by pack type.
 * ShowInQueue passes the pack's id through Args, from which Draw and OnClose both read it. The
 * button closes this screen first and then opens the window that NextOffer names; closing also
 * hands the id to UITaskReward.
 */
namespace Movra.Game;

/// <summary>
/// Shows the content of a purchased pack. Its button opens the next offer of the same series, if there is one.
/// </summary>
public class UIFirstStoreReward : ShopScreen
{
    private const string FirstKingdomSale = "2701";

    private string packId => Args.GetString("id");

    public static void ShowInQueue(string id) =>
        UIShowQueueMgr.instance.ShowUI("FirstStoredRewardUI", JsonTree.Create("id", id));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!GlobalManager.isQuitting && GlobalManager.main_actor != null)
            UITaskReward.ShowStoredRewards(packId);
    }

    protected override void Draw()
    {
        var pack = new Pack(packId);
        xLabel("Desc").SetTextKey(pack.Type switch
        {
            "ice_woman" => "DailyPack_tips_1",
            "quick" or "hero_special2" => "NovicePack_tips_1",
            "kingdom_sale" => "KingdomSale_tips_1",
            _ => null,
        });
        xWidget<XList>("List")
            .Fill<(string Id, int Count)>([("D", pack.Diamonds), ("D", pack.BonusDiamonds), .. pack.SortedItems],
                static (box, item) => box.Need<XZubViewBox>().SetItem(item.Id, item.Count));
        OnTap("getBtn", () =>
        {
            CloseUI();
            if (NextOffer(pack) is { } feature)
                UIFunctionButton.OpenWindow(feature, null);
        });
    }

    /// <summary>
    /// The type alone doesn't decide. "quick" leads to "GIFT" only while payment_first.quick_fn
    /// isn't 1, and "kingdom_sale" leads on only from pack 2701. On null, the button just closes
    /// the screen.
    /// </summary>
    private static string? NextOffer(Pack pack) => pack.Type switch
    {
        "quick" when Store.GetInt("payment_first.quick_fn") != 1 => "GIFT",
        "hero_special2" when Store.GetInt("payment_first.h7_fn") != 1 => "H7",
        "kingdom_sale" when pack.Id == FirstKingdomSale => "KINGDOM_SALE",
        _ => null,
    };
}
