using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The account platform's pay service. It delivers an order that a client has signed correctly, and replies with
/// "success" or an error code.
/// </summary>
internal sealed class PayService(TransactionRunner transactions, LoopbackOptions options)
{
    public const string Path = "pay_callback.php";

    private readonly Lazy<string> _key = new(() => ReadKey(options.ContentFolder));

    public async Task Handle(HttpContext context)
    {
        var fault = options.Faults?.TakeHttpFault(Path);
        if (fault != null && await FaultyReplies.Reply(context, fault))
            return;
        var answer = Confirm(new ActionForm(FormCollection.Empty, context.Request.Query));
        if (fault is Fault.LostReply)
            context.Abort();
        else
            await context.Response.WriteAsync(answer);
    }

    /// <summary>
    /// Reads the signing key from the client's settings, which are packed next to the downloads. Returns an empty text
    /// if there are none.
    /// </summary>
    private static string ReadKey(string? downloadFolder)
    {
        var file = System.IO.Path.Combine(downloadFolder ?? "", "..", "builtin", "client.json");
        var lenient = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip };
        return downloadFolder != null && File.Exists(file)
            ? JsonNode.Parse(File.ReadAllText(file), null, lenient).Text("pay_sign_key")
            : "";
    }

    private string Confirm(ActionForm form)
    {
        var order = form.Tree("callbackInfo");
        if (!IsSigned(form) || order.Text("c_order_id") != form.Text("orderId")
            || !double.TryParse(form.Text("price"), CultureInfo.InvariantCulture, out var paid))
            return "pay_refused";
        try
        {
            return transactions.Run(tx =>
            {
                var player = tx.FindPlayer(Orders.PlayerIdOf(order)) ?? throw new RefusalException("pay_refused");
                Orders.Deliver(player, order, price => Math.Abs(paid - price) < 0.005);
                return "success";
            });
        }
        catch (RefusalException refusal)
        {
            return refusal.Code;
        }
    }

    private bool IsSigned(ActionForm form)
    {
        var signedText = form.Text("orderId") + form.Text("price") + form.Text("callbackInfo") + _key.Value;
        var sign = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(signedText)));
        return _key.Value.Length > 0
            && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(sign),
                Encoding.UTF8.GetBytes(form.Text("sign")));
    }
}
