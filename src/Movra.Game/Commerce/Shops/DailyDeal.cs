using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// One of the two ways to pay for a deal of the day: 1 with a currency, 2 with less of it and an item.
/// </summary>
internal sealed class DailyDeal(string id, int option)
{
    private readonly JsonTree m_row = Row("daily_store_item", id);

    /// <summary>The share of the usual price that is asked.</summary>
    public float Ratio => m_row.GetFloat("count" + option);

    public (string Id, int Count) Money => Prices.FirstOrDefault(("D", 0));

    public (string Id, int Count)? Item => Prices is [_, var item, ..] ? item : null;

    private List<(string Id, int Count)> Prices => Amounts(m_row.GetSubJsonTree("type_price." + option));

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>
    /// Fills a list with the deals of a view; a tap on one that the player can pay for goes to <paramref name="buy"/>.
    /// </summary>
    public static void Show(XList list, JsonTree view, Func<float, string> discount, Action<DailyDeal> buy) =>
        list.Fill(view.GetStringList("list"), (element, id) =>
        {
            for (var option = 1; option <= 2; option++)
            {
                var (deal, cell) = (new DailyDeal(id, option), element.Need($"{option}"));
                deal.Fill(cell, view.GetInt($"buy_arr.{id}.{option}"));
                cell.SetText("discount/value", discount(deal.Ratio));
                cell.OnTap("BuyBtn", () =>
                {
                    if (deal.CheckPrice())
                        buy(deal);
                });
            }
        });

    public void Buy(Action bought) => Player.Need<ZubShopController>().DailyDealBuy(
        option, id, Item is { } item ? JsonTree.Create("id", item.Id, "count", item.Count) : JsonTree.Empty,
        _ => bought());

    private void Fill(SceneObject cell, int bought)
    {
        var (goods, limit) = (m_row.GetString("item"), m_row.GetInt("limit_num"));
        cell.FillBox("vb", goods, m_row.GetInt("num"));
        cell.SetText("name", ItemName(goods));
        cell.SetActive("BuyBtn", bought < limit);
        cell.SetActive("AlreadyBuy", bought >= limit);
        cell.SetActive("Item2", Item is not null);
        ShowPrice("Item1", Item ?? Money);
        ShowPrice("Item2", Money);

        void ShowPrice(string place, (string Id, int Count) price)
        {
            cell.SetSprite(place + "/Icon", ItemIcon(price.Id));
            cell.SetText(place + "/Num", price.Count);
        }
    }

    private bool CheckPrice()
    {
        if (!Shortage.CanAfford(Money.Id, Money.Count))
            return false;
        if (Item is not { } item
            || item.Count - Player.GetZubItemController().GetItemCount(item.Id) is not (> 0 and var missing))
            return true;
        UIMgr.instance.ShowOKCancelMessageBox(
            Localization.Format("fashion_buy_tips1", ItemName(item.Id), missing), UIStoredValueNew.ShowDiamonds, null);
        return false;
    }
}
