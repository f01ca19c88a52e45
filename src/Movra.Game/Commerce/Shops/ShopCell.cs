using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>Fills a cell in a shop's list. The cells are made from the template "ware".</summary>
internal readonly record struct ShopCell(SceneObject Cell)
{
    /// <summary>The names of the catalogue's tabs, in the order of its pages.</summary>
    private static readonly string[] s_tabs = ["SpecialBtn", "ResBtn", "BattleBtn", "SpeedBtn"];

    /// <summary>Fills a list with a page of the catalogue: the items that are always sold for diamonds.</summary>
    public static void ShowCatalogue(XList list, string tab, Action onBought)
    {
        var page = Array.IndexOf(s_tabs, tab) + 1;
        var rows = Table(GlobalManager.IS_NEW_MAP ? "diamond_store_FB" : "diamond_store_FB1").SubTrees()
            .Select(static row => row.Row);
        list.Fill(rows.Where(row => row.GetInt("page") == page), (cell, row) =>
        {
            var item = row.GetString("item");
            new ShopCell(cell).Show(item, row.GetInt("num"), OwnedText(item))
                .ShowBuyButton("D", row.GetInt("need_diamond"), () =>
                    UIBuyItems.ShowUI(item, 1, _ => onBought(), Vector3.Zero));
        });
    }

    public static string OwnedText(string item) => Localization.Format(
        "prison_68", NumberFormat.Grouped(GlobalManager.main_actor!.GetZubItemController().GetItemCount(item)));

    public ShopCell Show(string item, int count, string note, int? pricePercent = null)
    {
        Cell.FillBox("vb", item, count);
        Cell.SetText("name", XColorTable.ItemQualityToBBCode(Row("item", item).GetInt("quality")) + ItemName(item));
        Cell.SetText("ownNum", note);
        Cell.SetActive("discount", pricePercent is not null);
        Cell.SetText("discount/value", $"{pricePercent}%");
        return this;
    }

    public void ShowBuyButton(string currency, int price, Action onBuy, bool isAffordable = true)
    {
        Cell.SetSprite("can_buy_lbl/icon", ItemIcon(currency));
        Cell.SetText("diamon", isAffordable
            ? NumberFormat.Grouped(price) : $"[BB0303]{NumberFormat.Grouped(price)}[-]");
        Cell.OnTap("buy_btn", onBuy);
    }

    /// <summary>Shows the reason why an item can't be bought, in place of the buy button.</summary>
    public void ShowUnavailable(string reason, bool isGrey)
    {
        Cell.SetActive("buy_btn", false);
        Cell.SetActive("cant_buy_lbl", true);
        Cell.SetText("cant_buy_lbl", reason);
        Cell.GetComponent<Widget>().SetGrey(isGrey);
    }
}
