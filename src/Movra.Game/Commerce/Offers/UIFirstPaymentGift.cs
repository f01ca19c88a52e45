namespace Movra.Game;

/// <summary>
/// Shows the gift for the player's first purchase. After the purchase, it can be claimed at any time.
/// </summary>
public class UIFirstPaymentGift : ShopScreen
{
    private static ActivityController Activities => Player.GetActivityController();

    public static void Show() => UIMgr.instance.ShowUI("FirstPaymentGiftUI", JsonTree.Empty);

    protected override void Draw()
    {
        xWidget<XList>("List").Fill(Activities.FirstPaymentGift, static (cell, item) =>
        {
            var box = cell.Need<XZubViewBox>();
            if (ConfigManager.GetConfig("hero", item.id) is { } hero)
                box.SetHero(JsonTree.Create("id", item.id, "quality", hero.GetInt("grade") + 1));
            else
                box.SetItem(item.id, item.count);
        });
        OnTap("Get", () => Activities.GetFirstPaymentGift(_ => CloseUI()));
    }
}
