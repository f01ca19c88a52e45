using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>Base class of the dialogs that show a pack and the ways to pay for it.</summary>
public abstract class PayChoiceScreen : ShopScreen
{
    private const int HeroMemoryType = 4, FragmentType = 8;

    /// <summary>
    /// Shows the pack of an order. Uses its row in "recharge", or the order itself if there is no such row.
    /// </summary>
    protected void ShowDetail(JsonTree order)
    {
        var row = ConfigManager.GetConfig("recharge", order.GetString("recharge_id")) ?? order;
        var name = row.GetString("name");
        var items = row.GetString("desc_type") == "1" ? GetItems(row) : [];
        SetSprite("item_icon", row.GetString("icon", "prop_treasure"));
        xSubObject("title_switch").MutualActivate(name.Length == 0 ? "money_count" : "name");
        SetText("money_count/value", $" X {row.GetInt("diamond"):N0}");
        SetText("title_switch/name", Text(name, string.Join(',', items.Select(static item => ItemName(item.Id)))));
        SetActive("extra_info", row.GetBool("recommend"));
        SetText("gift_desc", GetGiftText(row, items));
        SetText("recharge_value/value", PayController.PriceWithUnit(row));
        SetActive("gift_plan", row.GetInt("mcard") != 0 && name.Length > 0);
        SetText("gift_plan", Text(name));
    }

    private static List<(string Id, string Count)> GetItems(JsonTree row)
    {
        List<(string Id, string Count)> items =
            [.. row.GetStringList("item_list").Chunk(2).Select(static pair => (pair[0], pair[^1]))];
        if (items.RemoveAll(static item => !Table("item").ContainsKey(item.Id)) > 0)
            Log.Error("recharge shop config error,id:" + row.GetString("id"));
        return items;
    }

    private static string GetGiftText(JsonTree row, List<(string Id, string Count)> items)
    {
        var giftDiamonds = row.GetInt("gift_diamond");
        if (row.GetInt("always_give") == 1)
            return Text("s_always_give_as_gift", NumberFormat.Grouped(giftDiamonds));
        if (giftDiamonds >= 1 && Store.GetInt($"pay.history.{row.GetString("id")}.times") == 0)
            return Text("s_give_as_gift", NumberFormat.Grouped(giftDiamonds));
        return Text(row.GetString("text"), string.Join(',', items.Select(static item =>
            Row("item", item.Id).GetInt("type") is HeroMemoryType or FragmentType
                ? $"{Text("s_hero_fragments", ItemName(item.Id))} X {item.Count}"
                : $"[36A756]{ItemName(item.Id)}[-] X {item.Count}")));
    }
}
