using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class IndexAction : GameAction
{
    private const string PhoneAccount = "PH";
    private const string Guest = "GU";

    /// <summary>
    /// Tells the client that its stored identity is invalid. The client deletes it and signs in again.
    /// </summary>
    private const string IdentityRejected = "tcp_msg_10011";

    /// <summary>
    /// Logs a player in. An unknown identity creates a new player, unless it is a phone number or can't be verified.
    /// </summary>
    [Anonymous]
    public void index()
    {
        var (uid, kind, password) = (Form.Text("uid"), Form.Text("uid_type"), Form.Text("pw"));
        if (uid.Length is 0 or > Accounts.MaxIdentityLength || kind.Length > Accounts.MaxIdentityLength)
            throw new RefusalException(IdentityRejected);
        if (Form.Text("admintouid").Length > 0
            || Form.Text("world") is { Length: > 0 } world && world != Player.StartKingdom.ToString())
            throw new RefusalException("msg_ban_testServ", notice: true);

        // Ignores a password that the player hasn't typed. Clients send the identity in its place, or for guests
        // sometimes the password of another account.
        var typedPassword = kind == Guest || password == uid || password.Length == 0 ? null : password;
        var isOwner = uid == Services.Options.GetOwnerIdentity?.Invoke();
        long playerId;
        if (Sql.First("SELECT player, password, kind FROM identities WHERE uid = @0", Accounts.HashIdentity(uid))
            is { } identity)
        {
            if (Accounts.IsUnverifiable(identity[2], identity[1]))
                throw new RefusalException(IdentityRejected);
            if (identity[1] is string stored && !Accounts.VerifyPassword(password, stored))
                throw kind == PhoneAccount
                    ? new RefusalException(IdentityRejected)
                    : new RefusalException("account_binding_tips14", notice: true);
            playerId = (long)identity[0]!;
        }
        else if (kind == PhoneAccount || Accounts.IsUnverifiable(kind, typedPassword))
        {
            throw new RefusalException(IdentityRejected);
        }
        else
        {
            playerId = isOwner && FindOwnersPlayer() is > 0 and var existingPlayer
                ? existingPlayer : Player.Create(Tx).Id;
            Sql.Run("INSERT INTO identities VALUES (@0, @1, @2, @3, '')",
                Accounts.HashIdentity(uid), kind, playerId, typedPassword == null
                ? null : Accounts.HashPassword(typedPassword));
        }
        if (isOwner)
            Tx.WorldData("world")["owner"] = playerId;

        var player = Tx.GetPlayer(playerId);
        new Family(player).EndOpenStories();
        // Stores the language of the game, which is also the chat language until the player chooses one.
        player.ServerData["lang"] = Form.Id("lang");
        var (token, ticket) = Services.Accounts.StartSession(Sql, playerId);
        ReplyCache.Clear(Sql, playerId);
        Sql.AfterCommit(() => Services.Sockets.Kick(playerId));
        Reply["access_token"] = token;
        Reply["http_server_url"] = new JsonArray(Services.Address.Http.ToString());
        Reply["ws_server_url"] = new JsonArray(Services.Address.Socket);
        Reply["socket_ticket"] = ticket;
        Reply["gs_http_server_url"] = Reply["http_server_url"]!.DeepClone();
        Reply["gs_ws_server_url"] = Reply["ws_server_url"]!.DeepClone();
        Reply["pic_server_url"] = Services.Address.PortraitUrlFormat;
        Reply["is_new_map"] = 1;
    }

    /// <summary>
    /// Returns the id of the player who belongs to this machine's owner, or 0 if there is none. In an older database,
    /// which doesn't contain "owner", this is the player who was active last.
    /// </summary>
    private long FindOwnersPlayer() => Sql.Value<long>(
        "SELECT player FROM identities JOIN lords ON id = player ORDER BY id = @0 DESC, seen DESC",
        Tx.WorldData("world").Long("owner"));

    /// <summary>Returns all of the player's data.</summary>
    public void run()
    {
        foreach (var (key, value) in Player.Data)
            Reply[key] = value?.DeepClone();
        foreach (var feature in Feature.All)
            feature.AddLoginData(Player, Reply);
        Player.Data["isFirstLogin"] = 0;
        // Forgets missed changes after a full login, because the reply contains all data. A client that resyncs uses
        // only a part of the reply, so it still needs the changes.
        if (Form.Int("catch_up") == 0)
        {
            Player.ForgetMissed();
            Orders.ForgetMissed(Player);
        }
        else
        {
            Player.MarkAllCountsChanged();
        }
    }
}
