using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Answers the HTTP actions: one transaction each, in which the player's data and the reply come about.</summary>
internal sealed class ActionEndpoint(
    Database database, Accounts accounts, GameTables tables, SocketHub sockets, ServerAddress address,
    StartupFiles files, LoopbackOptions options, ILogger log)
{
    private const string LoginRejected = "err_login";
    private const string SignedInElsewhere = "err_code_3";
    private static readonly JsonSerializerOptions s_json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public ActionServices Services { get; } = new(tables, accounts, address, files, sockets, options.Beginning, log);

    public async Task Answer(HttpContext context)
    {
        var method = context.Request.Query["method"].ToString();
        var fault = options.Faults?.TakeHttp(method);
        if (fault != null && await FaultyAnswers.Answer(context, fault))
            return;

        var time = options.Clock.GetUtcNow().ToUnixTimeSeconds();
        var reply = await Run(context, method, time);
        if (fault is Fault.LostAnswer)
        {
            context.Abort();
            return;
        }
        reply["time"] = time;
        context.Response.ContentType = "application/json; charset=utf-8";
        await context.Response.WriteAsync(reply.ToJsonString(s_json));
    }

    /// <summary>A player's uploaded head picture.</summary>
    public async Task AnswerHead(HttpContext context, string uidk)
    {
        var picture = await database.InTransaction(
            rows => rows.Value<byte[]>("SELECT avatar FROM players WHERE id = @0", Player.IdOf(uidk)));
        if (picture == null)
            context.Response.StatusCode = StatusCodes.Status404NotFound;
        else
            await context.Response.Body.WriteAsync(picture);
    }

    private async Task<JsonObject> Run(HttpContext context, string method, long now)
    {
        if (ActionTable.Get(method) is not { } entry)
        {
            log.LogWarning("No action is called {Method}", method);
            return Error(new Refusal("msg_impossible_check"));
        }
        try
        {
            var fields = context.Request.HasFormContentType ? await context.Request.ReadFormAsync() : FormCollection.Empty;
            var form = new ActionForm(fields, context.Request.Query);
            return await database.InTransaction(rows => Run(method, entry, form, rows, now));
        }
        catch (Refusal refusal)
        {
            return Error(refusal);
        }
        catch (Exception fault) when (fault is InvalidDataException or BadHttpRequestException)
        {
            log.LogWarning("{Method} came with a broken form: {Fault}", method, fault.Message);
            return Error(new Refusal("msg_impossible_check"));
        }
        catch (Exception fault)
        {
            log.LogError(fault, "{Method} failed", method);
            return Error(new Refusal("msg_impossible_check"));
        }
    }

    private JsonObject Run(string method, ActionTable.Entry entry, ActionForm form, Rows rows, long now)
    {
        Player? player = null;
        // Ids are made of the client's clock, so another device or run may come to the same one.
        var request = form.Id("act_request_id") is { Length: > 0 } number ? $"{method} {number}" : "";
        if (!entry.SignedOut)
        {
            var token = form.Text("access_token");
            var id = accounts.PlayerOfToken(rows, token);
            if (Answers.Find(rows, id, request) is { } earlier)
                return earlier;
            player = Player.Load(rows, id, tables, now)
                ?? throw new Refusal(Accounts.IsDisplaced(rows, token) ? SignedInElsewhere : LoginRejected);
        }
        var action = entry.Create();
        action.Begin(new ActionCall(form, rows, player, Services, now));
        entry.Run(action);
        if (player != null)
        {
            player.Report(action.Reply, action.CurrenciesAsItems);
            player.Save(rows);
            foreach (var notice in player.Notices)
                rows.AfterCommit(() => sockets.PushToAll((short)Shell.Pb3.Proto.Types.No.AckSysNoticeMessage, notice));
        }
        var reply = new JsonObject { ["msg"] = action.Outcome, ["info"] = action.Reply };
        if (player != null)
            Answers.Keep(rows, player.Id, request, reply);
        return reply;
    }

    private static JsonObject Error(Refusal refusal)
    {
        var reply = new JsonObject { ["msg"] = refusal.Code };
        if (refusal.Info != null)
            reply["info"] = refusal.Info;
        if (refusal.Notice)
            reply["msgPop"] = 1;
        return reply;
    }
}
