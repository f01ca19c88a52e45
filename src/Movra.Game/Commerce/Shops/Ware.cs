using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>Fills a cell of a shop, made of the kit part "ware".</summary>
internal readonly record struct Ware(SceneObject Cell)
{
    /// <summary>The catalogue's pages by the names of their tabs.</summary>
    private static readonly string[] s_pages = ["SpecialBtn", "ResBtn", "BattleBtn", "SpeedBtn"];

    /// <summary>Fills a list with a page of what is always sold for diamonds.</summary>
    public static void ShowCatalogue(XList list, string tab, Action bought)
    {
        var page = Array.IndexOf(s_pages, tab) + 1;
        var rows = Table(GlobalManager.IS_NEW_MAP ? "diamond_store_FB" : "diamond_store_FB1").Branches()
            .Select(static row => row.Row);
        list.Fill(rows.Where(row => row.GetInt("page") == page), (cell, row) =>
        {
            var item = row.GetString("item");
            new Ware(cell).Show(item, row.GetInt("num"), Owned(item))
                .Sell("D", row.GetInt("need_diamond"), () => UIBuyItems.ShowUI(item, 1, _ => bought(), Vector3.Zero));
        });
    }

    public static string Owned(string item) => Localization.Format(
        "prison_68", Figures.Grouped(GlobalManager.main_actor!.GetZubItemController().GetItemCount(item)));

    public Ware Show(string item, int count, string note, int? percent = null)
    {
        Cell.FillBox("vb", item, count);
        Cell.Put("name", XColorTable.ItemQualityToBBCode(Row("item", item).GetInt("quality")) + ItemName(item));
        Cell.Put("ownNum", note);
        Cell.Reveal("discount", percent is not null);
        Cell.Put("discount/value", $"{percent}%");
        return this;
    }

    public void Sell(string currency, int price, Action buy, bool isAffordable = true)
    {
        Cell.Paint("can_buy_lbl/icon", ItemIcon(currency));
        Cell.Put("diamon", isAffordable ? Figures.Grouped(price) : $"[BB0303]{Figures.Grouped(price)}[-]");
        Cell.OnTap("buy_btn", buy);
    }

    /// <summary>Tells why it isn't sold, in the button's place.</summary>
    public void Withhold(string reason, bool isGrey)
    {
        Cell.Reveal("buy_btn", false);
        Cell.Reveal("cant_buy_lbl", true);
        Cell.Put("cant_buy_lbl", reason);
        Cell.GetComponent<Widget>().SetGrey(isGrey);
    }
}
