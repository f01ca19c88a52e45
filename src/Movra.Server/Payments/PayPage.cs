using System.Globalization;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A page that replaces the pages of web payment services. It shows an order, and its button pays for the order with
/// play money.
/// </summary>
internal sealed class PayPage(TransactionRunner transactions)
{
    public const string Path = "gateway.do";

    public static string UrlOf(ServerAddress server, JsonObject order) =>
        $"{server.Http}{Path}?info={Uri.EscapeDataString(Encode(order))}";

    /// <summary>Encodes an order as the value of the query field "info".</summary>
    public static string Encode(JsonObject order) =>
        Convert.ToBase64String(Encoding.UTF8.GetBytes(order.ToJsonString()));

    public async Task Handle(HttpContext context)
    {
        var order = Decode(
            context.Request.Query["info"].FirstOrDefault() ?? context.Request.Query["jinzhua"].ToString());
        var body = HttpMethods.IsPost(context.Request.Method)
            ? $"<p>{Pay(order)}</p>"
            : $"<p>{Describe(order.Text("recharge_id"))}</p><p>This is play money. You won't be charged.</p>"
                + "<form method=post><button>Pay</button></form>";
        context.Response.ContentType = "text/html; charset=utf-8";
        await context.Response.WriteAsync($"<!doctype html><title>Movra</title><h1>Movra</h1>{body}");
    }

    private static JsonObject Decode(string text)
    {
        try
        {
            return JsonNode.Parse(Convert.FromBase64String(text), null, JsonTrees.Strict) as JsonObject ?? [];
        }
        catch (Exception exception) when (exception is FormatException or JsonException)
        {
            return [];
        }
    }

    private string Describe(string packId) => transactions.Run(tx =>
    {
        var pack = tx.Tables["payment_pc_h5"][packId];
        var items = pack.At("item").Amounts().Select(item => $"{item.Amount} {item.Id}, ");
        var diamonds = pack.Long("diamond") + pack.Long("usual_giving_diamond");
        return WebUtility.HtmlEncode(string.Create(
            CultureInfo.InvariantCulture,
            $"Pack {packId}: {string.Concat(items)}{diamonds} diamonds for ${pack.Double("price")}"));
    });

    private string Pay(JsonObject order)
    {
        // Creates an order id if there is none, because one payment channel doesn't send any. A pack is still delivered
        // only once for each time that the player has announced it.
        order["c_order_id"] ??= $"{order.Text("actor_uid")}_{Accounts.NewSecret()}";
        try
        {
            transactions.Run(tx => Orders.Deliver(tx.GetPlayer(Orders.PlayerIdOf(order)), order, static _ => true));
            return "Paid. You can return to the game.";
        }
        catch (RefusalException)
        {
            return "This order can't be paid.";
        }
    }
}
