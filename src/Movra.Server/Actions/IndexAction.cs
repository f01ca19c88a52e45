using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class IndexAction : GameAction
{
    private const string PhoneAccount = "PH";
    private const string Guest = "GU";

    /// <summary>The stored identity is rejected: the client forgets it and signs in anew.</summary>
    private const string IdentityRejected = "tcp_msg_10011";

    /// <summary>The login. An identity that nobody has yet becomes a new player.</summary>
    [SignedOut]
    public void index()
    {
        var (uid, kind, password) = (Form.Text("uid"), Form.Text("uid_type"), Form.Text("pw"));
        if (uid.Length is 0 or > Accounts.LongestIdentity || kind.Length > Accounts.LongestIdentity)
            throw new Refusal(IdentityRejected);
        if (Form.Text("admintouid").Length > 0
            || Form.Text("world") is { Length: > 0 } world && world != Player.Kingdom.ToString())
            throw new Refusal("msg_ban_testServ", notice: true);

        // Where the player typed no password, clients send the identity in its place. A guest's may be left over from
        // another account.
        var own = kind == Guest || password == uid || password.Length == 0 ? null : password;
        var isOwner = uid == Services.Options.Owner?.Invoke();
        long player;
        if (Rows.First("SELECT player, password, kind FROM identities WHERE uid = @0", Accounts.KeyOf(uid))
            is { } identity)
        {
            if (Accounts.IsUnproven(identity[2], identity[1]))
                throw new Refusal(IdentityRejected);
            if (identity[1] is string stored && !Accounts.Matches(password, stored))
                throw kind == PhoneAccount
                    ? new Refusal(IdentityRejected)
                    : new Refusal("account_binding_tips14", notice: true);
            player = (long)identity[0]!;
        }
        else if (kind == PhoneAccount || Accounts.IsUnproven(kind, own))
        {
            throw new Refusal(IdentityRejected);
        }
        else
        {
            player = isOwner && FindOwners() is > 0 and var known ? known : Player.Create(Turn).Id;
            Rows.Run("INSERT INTO identities VALUES (@0, @1, @2, @3, '')",
                Accounts.KeyOf(uid), kind, player, own == null ? null : Accounts.Protect(own));
        }
        if (isOwner)
            Turn.Fact("world")["owner"] = player;

        // Who hasn't chosen another hears the chat in the language in which he plays.
        Turn.PlayerOf(player).Own["lang"] = Form.Id("lang");
        var (token, ticket) = Services.Accounts.StartSession(Rows, player);
        Rows.AfterCommit(() => Services.Sockets.Kick(player));
        Reply["access_token"] = token;
        Reply["http_server_url"] = new JsonArray(Services.Address.Http.ToString());
        Reply["ws_server_url"] = new JsonArray(Services.Address.Socket);
        Reply["socket_ticket"] = ticket;
        Reply["gs_http_server_url"] = Reply["http_server_url"]!.DeepClone();
        Reply["gs_ws_server_url"] = Reply["ws_server_url"]!.DeepClone();
        Reply["pic_server_url"] = Services.Address.Heads;
        Reply["is_new_map"] = 1;
    }

    /// <summary>Files of earlier versions don't tell whose they are: they go to whoever played last.</summary>
    private long FindOwners() => Rows.Value<long>(
        "SELECT player FROM identities JOIN lords ON id = player ORDER BY id = @0 DESC, seen DESC",
        Turn.Fact("world").Number("owner"));

    /// <summary>The player's whole data.</summary>
    public void run()
    {
        foreach (var (key, value) in Player.Data)
            Reply[key] = value?.DeepClone();
        foreach (var feature in Feature.All)
            feature.AddLoginData(Player, Reply);
        Player.Data["isFirstLogin"] = 0;
        // Who only catches up takes but a part of it.
        if (Form.Number("catch_up") == 0)
            Player.ForgetMissed();
        else
            Player.TellAllCounts();
    }
}
