using static Movra.Game.ItemTable;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>A pack that is sold for real money, with methods to show its content and price.</summary>
internal sealed class Pack(string id, JsonTree? row = null)
{
    public const string TableName = "payment_pc_h5";

    public string Id => id;

    public JsonTree Row { get; } = row ?? ConfigManager.Row(TableName, id);

    public string Type => Row.GetString("type");

    public int Diamonds => Row.GetInt("diamond");

    public int BonusDiamonds => Row.GetInt("usual_giving_diamond");

    public int VipPoints => Row.GetInt("score");

    public string Price => PayController.GetPrice(PaymentPriceType.price, Row);

    /// <summary>The value of the content, in percent of the price.</summary>
    public double ValuePercent =>
        Row.GetDouble("price") > 0 ? Row.GetDouble("original_price") / Row.GetDouble("price") * 100 : 0;

    public List<(string Id, int Count)> Items => GetCounts(Row.GetSubJsonTree("item"));

    public IEnumerable<(string Id, int Count)> SortedItems =>
        GetItemOrder(Row).Select(item => (item, Row.GetInt("item." + item)));

    /// <summary>The pack's diamonds, bonus diamonds and items.</summary>
    public IEnumerable<Line> Goods =>
        [new("D", Diamonds), BonusLine, .. Items.Select(static item => new Line(item.Id, item.Count))];

    public Line BonusLine =>
        new("D", BonusDiamonds, $"[09AC01]{ItemName("D")} ({Localization.Format("mail_function_187")})[-]");

    public Line PointsLine => new(VipPointsIcon, VipPoints, Localization.Format("word_VIPPoints"));

    public static IEnumerable<string> GetItemOrder(JsonTree row) =>
        row.GetSubJsonTree("reward_sort") is { } order
        ? order.GetKeys().Select(position => order.GetString(position)) : [];

    /// <summary>Fills a list whose cells are made from the template "packline".</summary>
    public static void ShowLines(XList list, IEnumerable<Line> lines) => list.Fill(lines, static (cell, line) =>
    {
        var box = cell.GetWidget<XZubViewBox>("vb");
        if (line.Id == VipPointsIcon)
        {
            box.SetIcon(VipPointsIcon, false);
            cell.ExplainVipPoints("vb");
        }
        else
        {
            box.SetItem(line.Id, 0);
        }
        cell.SetText("itemName", line.Name ?? ItemName(line.Id));
        cell.SetText("itemNum", (line.Id is "D" or VipPointsIcon ? "" : "× ") + NumberFormat.Grouped(line.Count));
    });

    /// <summary>Shows the usual and the current price on a button made from the template "packbtn".</summary>
    public void ShowPrices(SceneObject button, string usualLabel = "OriginalPrice", string priceLabel = "NowPrice")
    {
        var usualPrice = PayController.GetPrice(PaymentPriceType.original_price, Row);
        button.SetActive(usualLabel, usualPrice.Length > 0);
        button.SetText(usualLabel, $"[s]{usualPrice}[/s]");
        button.SetText(priceLabel, Price);
    }

    /// <summary>
    /// A line in the list of a pack's content. If the name is null, the list shows the item's own name.
    /// </summary>
    public readonly record struct Line(string Id, int Count, string? Name = null);
}
