using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The account platform: named accounts and generated guest accounts.</summary>
[SignedOut]
internal sealed class pelmoUserMgr : GameAction
{
    private const string LoginFailed = "account_binding_tips14";

    public void register()
    {
        var (username, password) = (Form.Text("username"), Form.Text("password"));
        var guest = Form.Text("login_mode") == "guest";
        if (guest)
            (username, password) = ("guest_" + Accounts.NewSecret()[..12], Accounts.NewSecret());
        else if (password.Length == 0 || username.Length == 0 || !username.All(c => char.IsAsciiLetterOrDigit(c) || c is '@' or '.' or '_'))
            throw new Refusal("s_username_format_error");
        // Game logins name the account by this id alone, so it can't be guessed.
        var userId = Accounts.NewSecret();
        if (Rows.Run("INSERT OR IGNORE INTO platform_accounts VALUES (@0, @1, @2)", username, userId, Accounts.Protect(password)) == 0)
            throw new Refusal("s_username_format_error");
        Answer(userId);
        if (guest)
            (Reply["username"], Reply["password"]) = (username, password);
    }

    public void login() => Answer(SignIn());

    public void changePassword()
    {
        var password = Form.Text("new_password");
        if (password.Length == 0)
            throw new Refusal("s_password_can_not_empty");
        SignIn(Form.Text("old_password"));
        Rows.Run("UPDATE platform_accounts SET password = @1 WHERE username = @0", Form.Text("username"), Accounts.Protect(password));
    }

    /// <summary>Takes play money for an order. Whether it is delivered is up to the shop.</summary>
    public void pay()
    {
        if (Form.Tree("userdata") is not JsonObject order || order.Text("c_order_id").Length == 0 || Form.Number("price") <= 0)
            throw new Refusal("msg_impossible_check");
    }

    /// <summary>Ties the account to a player who is known by id, name, level and experience.</summary>
    public void checkBindPelmoAccount()
    {
        var userId = SignIn();
        var id = Player.IdOf(Form.Text("id"));
        if (Rows.Value<string>("SELECT data FROM players WHERE id = @0", id) is not { } data
            || JsonNode.Parse(data).Tree("lord") is not { } lord
            || lord.Text("name") != Form.Text("name") || lord.Text("lv") != Form.Text("level") || lord.Text("exp") != Form.Text("exp"))
            throw new Refusal(LoginFailed);
        Bind(userId, id);
    }

    /// <summary>Ties the account to the player of an older identity.</summary>
    public void bindPelmoAccount()
    {
        var userId = SignIn();
        var player = Rows.Value<long>("SELECT player FROM identities WHERE uid = @0 AND password IS NULL", Form.Text("userID"));
        Bind(userId, player == 0 ? throw new Refusal(LoginFailed) : player);
    }

    private string SignIn() => SignIn(Form.Text("password"));

    private string SignIn(string password)
    {
        var account = Rows.First("SELECT user_id, password FROM platform_accounts WHERE username = @0", Form.Text("username"));
        if (account == null || !Accounts.Matches(password, (string)account[1]!))
            throw new Refusal(LoginFailed);
        return (string)account[0]!;
    }

    private void Bind(string userId, long player)
    {
        if (Rows.Run("INSERT OR IGNORE INTO identities VALUES (@0, 'pelmo', @1, NULL, '')", userId, player) == 0)
            throw new Refusal(LoginFailed);
        Answer(userId);
    }

    private void Answer(string userId)
    {
        Reply["userID"] = userId;
        Reply["token"] = Accounts.NewSecret();
    }
}
