using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// A daily deal with one of its two prices. Option 1 costs only a currency. Option 2 costs less of the currency, but
/// also an item.
/// </summary>
internal sealed class DailyDeal(string id, int option)
{
    private readonly JsonTree m_row = Row("daily_store_item", id);

    /// <summary>The price as a fraction of the usual price.</summary>
    public float PriceRatio => m_row.GetFloat("count" + option);

    public (string Id, int Count) CurrencyPrice => Prices.FirstOrDefault(("D", 0));

    public (string Id, int Count)? ItemPrice => Prices is [_, var item, ..] ? item : null;

    private List<(string Id, int Count)> Prices => GetCounts(m_row.GetSubJsonTree("type_price." + option));

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>
    /// Fills a list with the daily deals in a reply. Calls <paramref name="onBuy"/> when the player taps a deal and can
    /// afford it.
    /// </summary>
    public static void Show(XList list, JsonTree reply, Func<float, string> formatDiscount, Action<DailyDeal> onBuy) =>
        list.Fill(reply.GetStringList("list"), (element, id) =>
        {
            for (var option = 1; option <= 2; option++)
            {
                var (deal, cell) = (new DailyDeal(id, option), element.Need($"{option}"));
                deal.Fill(cell, reply.GetInt($"buy_arr.{id}.{option}"));
                cell.SetText("discount/value", formatDiscount(deal.PriceRatio));
                cell.OnTap("BuyBtn", () =>
                {
                    if (deal.CheckPrice())
                        onBuy(deal);
                });
            }
        });

    public void Buy(Action onBought) => Player.Need<ZubShopController>().DailyDealBuy(
        option, id, ItemPrice is { } item ? JsonTree.Create("id", item.Id, "count", item.Count) : JsonTree.Empty,
        _ => onBought());

    private void Fill(SceneObject cell, int boughtCount)
    {
        var (goods, limit) = (m_row.GetString("item"), m_row.GetInt("limit_num"));
        cell.FillBox("vb", goods, m_row.GetInt("num"));
        cell.SetText("name", ItemName(goods));
        cell.SetActive("BuyBtn", boughtCount < limit);
        cell.SetActive("AlreadyBuy", boughtCount >= limit);
        cell.SetActive("Item2", ItemPrice is not null);
        ShowPrice("Item1", ItemPrice ?? CurrencyPrice);
        ShowPrice("Item2", CurrencyPrice);

        void ShowPrice(string child, (string Id, int Count) price)
        {
            cell.SetSprite(child + "/Icon", ItemIcon(price.Id));
            cell.SetText(child + "/Num", price.Count);
        }
    }

    private bool CheckPrice()
    {
        if (!Shortage.CheckAffordable(CurrencyPrice.Id, CurrencyPrice.Count))
            return false;
        if (ItemPrice is not { } item
            || item.Count - Player.GetZubItemController().GetItemCount(item.Id) is not (> 0 and var missing))
            return true;
        UIMgr.instance.ShowOKCancelMessageBox(
            Localization.Format("fashion_buy_tips1", ItemName(item.Id), missing), UIStoredValueNew.ShowDiamonds, null);
        return false;
    }
}
