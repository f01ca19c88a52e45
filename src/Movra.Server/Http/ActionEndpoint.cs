/*
 * Looks up the "method" of an HTTP request in ActionTable, runs that action and writes the outcome
 * as JSON. Handle applies simulated faults around the asynchronous Run, which reads the form,
 * opens the transaction and turns exceptions into error replies. The Run inside the transaction
 * finds the player, answers a repeated request from ReplyCache, and otherwise executes the action
 * and stores its reply. A refusal is thrown, so it leaves the transaction before Error turns it
 * into a reply.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>
/// Handles HTTP actions. Each action runs in its own transaction, changes the player's data and fills the reply.
/// </summary>
internal sealed class ActionEndpoint(TransactionRunner transactions, TransactionServices services)
{
    private const string LoginRejected = "err_login";
    private const string SignedInElsewhere = "err_code_3";
    private static readonly JsonSerializerOptions s_json =
        new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public async Task Handle(HttpContext context)
    {
        var method = context.Request.Query["method"].ToString();
        // The fault is taken once and used in several places: it may replace the reply here, cause
        // a refusal inside the transaction, or drop the connection after the action.
        var fault = services.Options.Faults?.TakeHttpFault(method);
        if (fault != null && await FaultyReplies.Reply(context, fault))
            return;

        var reply = await Run(context, method, fault as Fault.ErrorCode);
        // The action has already run by now, so the client loses the answer but not the effect.
        if (fault is Fault.LostReply)
        {
            context.Abort();
            return;
        }
        // The time is set after the distortion, so a distorted reply carries it too.
        reply = services.Options.Faults?.DistortCopy(method, reply) ?? reply;
        reply["time"] = services.Clock.GetUtcNow().ToUnixTimeSeconds();
        context.Response.ContentType = "application/json; charset=utf-8";
        await context.Response.WriteAsync(reply.ToJsonString(s_json));
    }

    /// <summary>Sends the portrait that a player has uploaded.</summary>
    public async Task HandlePortrait(HttpContext context, string uidk)
    {
        // The picture is read into memory, so the transaction is over before the bytes are sent.
        var picture =
            transactions.Run(tx => tx.Sql.Value<byte[]>("SELECT avatar FROM players WHERE id = @0", Player.IdOf(uidk)));
        if (picture == null)
            context.Response.StatusCode = StatusCodes.Status404NotFound;
        else
            await context.Response.Body.WriteAsync(picture);
    }

    private async Task<JsonObject> Run(HttpContext context, string method, Fault.ErrorCode? simulatedRefusal)
    {
        if (ActionTable.Get(method) is not { } entry)
        {
            // The name comes from the client, so it is shortened and its control characters are
            // replaced before it reaches the log.
            services.Log.LogWarning("There is no action {Method}", string.Concat(method.Take(80).Select(c =>
                char.IsControl(c) ? '?' : c)));
            return Error(RefusalException.Impossible());
        }
        try
        {
            // The form is read before the transaction starts, because the transaction's delegate
            // is synchronous. Without a form body, fields can still come from the query.
            var fields = context.Request.HasFormContentType
                ? await context.Request.ReadFormAsync()
                : FormCollection.Empty;
            var form = new ActionForm(fields, context.Request.Query);
            return transactions.Run(tx => Run(tx, entry, form, simulatedRefusal));
        }
        catch (RefusalException refusal)
        {
            return Error(refusal);
        }
        catch (Exception exception)
            when (exception is InvalidDataException or BadHttpRequestException or OperationCanceledException)
        {
            services.Log.LogWarning("{Method} was sent with an invalid form: {Fault}", method, exception.Message);
            return Error(RefusalException.Impossible());
        }
        catch (SqliteException exception)
            when (exception.SqliteErrorCode is SQLitePCL.raw.SQLITE_FULL or SQLitePCL.raw.SQLITE_READONLY)
        {
            services.Log.LogError("{Method} failed: {Fault}", method, exception.Message);
            return Error(new RefusalException(
                exception.SqliteErrorCode == SQLitePCL.raw.SQLITE_FULL ? "disk_full" : "players_locked", notice: true));
        }
        catch (Exception exception)
        {
            services.Log.LogError(exception, "{Method} failed", method);
            return Error(RefusalException.Impossible());
        }
    }

    private JsonObject Run(Transaction tx, ActionTable.Entry entry, ActionForm form, Fault.ErrorCode? simulatedRefusal)
    {
        var sql = tx.Sql;
        Player? player = null;
        var requestId = form.Id("act_request_id");
        if (!entry.IsAnonymous)
        {
            var token = form.Text("access_token");
            var id = services.Accounts.PlayerOfToken(sql, token);
            // This comes before the player is loaded, so a repeated request neither runs the
            // action again nor reaches RecordRequest.
            if (ReplyCache.Find(sql, id, requestId) is { } cachedReply)
            {
                // Gives the stored reply a low revision, so that the client treats it as outdated. The client may have
                // received newer data since.
                cachedReply[Player.RevisionKey] = 1;
                return cachedReply;
            }
            player = tx.FindPlayer(id)?.RecordRequest()
                ?? throw new RefusalException(Accounts.IsDisplaced(sql, token) ? SignedInElsewhere : LoginRejected);
        }
        // Simulates a refusal only if no reply was stored, because a request with a stored reply has already been
        // carried out.
        if (simulatedRefusal != null)
            throw new RefusalException(simulatedRefusal.Code, simulatedRefusal.Info?.DeepClone().AsObject());
        // Progress is stored in the action's transaction, so a refusal by the action undoes it
        // too.
        if (player != null && form.Text("guide_id") is { Length: > 0 } recordId)
            Tutorial.StoreProgress(player, recordId);
        var action = entry.Create();
        action.Initialize(tx, form, player);
        entry.Run(action);
        // The changes are reported after the action has run and before the reply is stored, so a
        // repeated request gets them as well.
        player?.ReportChanges(action.Reply, action.ListsCurrenciesAsItems);
        player?.ReportCounts(action.Reply);
        var reply = new JsonObject { ["msg"] = action.ResultCode, ["info"] = action.Reply };
        if (player != null)
        {
            // The revision is set only after the commit, on the same object that is returned here.
            ReplyCache.Add(sql, player.Id, requestId, reply);
            sql.AfterCommit(() => reply[Player.RevisionKey] = player.Revision);
        }
        return reply;
    }

    private static JsonObject Error(RefusalException refusal)
    {
        // The info becomes a child of the reply, and a JsonNode can have only one parent; a
        // simulated refusal therefore carries a clone.
        var reply = new JsonObject { ["msg"] = refusal.Code };
        if (refusal.Info != null)
            reply["info"] = refusal.Info;
        if (refusal.IsShownToPlayer)
            reply["msgPop"] = 1;
        return reply;
    }
}
