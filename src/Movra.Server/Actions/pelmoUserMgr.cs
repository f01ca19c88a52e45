using System.Security.Cryptography;

namespace Movra.Server;

/// <summary>The account platform: named accounts, generated guest accounts, and paying.</summary>
internal sealed class pelmoUserMgr : GameAction
{
    private const string LoginFailed = "s_account_login_failed";
    private const string GuestPrefix = "guest_";
    private const string NoSuchLord = "s_lord_not_found";
    private const string WrongClaim = "wrong_claim";
    private const int WrongClaimsADay = 3;

    /// <summary>Signs that can't be mistaken for each other on paper.</summary>
    private const string CodeSigns = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    private string Username => Form.Text("username");

    private string Password => Form.Text("password");

    /// <summary>The answer to an earlier try got lost, and its client asks again.</summary>
    private bool IsChanged => Find(Form.Text("new_password")) != null;

    [Anonymous]
    public void register()
    {
        if (Form.Text("login_mode") != "guest")
        {
            // He may have it already: from another device, or since an earlier try whose answer got lost.
            Answer(Find(Password) ?? Register(Username, Password));
            return;
        }
        var username = GuestPrefix + Accounts.NewSecret()[..12];
        var password = Accounts.NewSecret();
        Answer(Register(username, password));
        (Reply["username"], Reply["password"]) = (username, password);
    }

    /// <summary>
    /// A device's guest may come from another server, or from before this one began anew: he is registered here, too.
    /// </summary>
    [Anonymous]
    public void login() => Answer(
        Username.StartsWith(GuestPrefix, StringComparison.Ordinal) ? SignInOrRegister() : SignIn(Password));

    [Anonymous]
    public void changePassword()
    {
        if (IsChanged)
            return;
        SignIn(Form.Text("old_password"));
        TakeNewPassword();
    }

    /// <summary>A code that stands in for a forgotten password, once. It takes the place of an earlier one.</summary>
    [Anonymous]
    public void securityCode()
    {
        SignIn(Password);
        var code = RandomNumberGenerator.GetString(CodeSigns, 16);
        Sql.Run("INSERT OR REPLACE INTO security_codes VALUES (@0, @1)", Username, Accounts.HashPassword(code));
        Reply["security_code"] = string.Join('-', code.Chunk(4).Select(static group => new string(group)));
    }

    [Anonymous]
    public void resetPassword()
    {
        if (IsChanged)
            return;
        var code = string.Concat(Form.Text("security_code").ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        if (Sql.Value<string>("SELECT code FROM security_codes WHERE username = @0", Username) is not { } stored
            || !Accounts.VerifyPassword(code, stored))
            throw new RefusalException("s_security_code_wrong");
        Sql.Run("DELETE FROM security_codes WHERE username = @0", Username);
        TakeNewPassword();
    }

    /// <summary>Takes play money for an order and delivers it. Clients name the price without its cents.</summary>
    public void pay() =>
        Orders.Deliver(Player, Form.Tree("userdata"), price => Math.Abs(Form.Int("price") - price) < 1);

    /// <summary>
    /// Ties the account to a player who is known by id, name, level and experience. Others can see or guess those, so
    /// it is a last resort: only while the configuration offers it, for a lord without an account, and with few tries a
    /// day.
    /// </summary>
    [Anonymous]
    public void checkBindPelmoAccount()
    {
        var id = Player.IdOf(Form.Text("id"));
        // Who ties him once more hasn't heard that he did.
        var own = Accounts.HashIdentity(Find(Password) ?? "");
        if (!Services.Files.IsOn("show_pelmo_bind_account") || Tx.FindPlayer(id) is not { IsNpc: false } lord
            || lord.Tally(WrongClaim, scope: lord.Today) >= WrongClaimsADay
            || Sql.First("SELECT 1 FROM identities WHERE player = @0 AND kind <> 'GU' AND uid <> @1", id, own) != null)
            throw new RefusalException(NoSuchLord);
        if (lord.Data.Text("lord.name") == Form.Text("name")
            && lord.Data.Text("lord.lv") == Form.Text("level")
            && lord.Data.Text("lord.exp") == Form.Text("exp"))
        {
            Bind(SignInOrRegister(), id);
            return;
        }
        lord.CountDeed(WrongClaim);
        // A refusal would take the count back.
        Outcome = NoSuchLord;
    }

    /// <summary>Ties the account to the player of an older identity.</summary>
    [Anonymous]
    public void bindPelmoAccount()
    {
        var userId = SignInOrRegister();
        var older = Accounts.HashIdentity(Form.Text("userID"));
        var identity = Sql.First("SELECT player, kind FROM identities WHERE uid = @0 AND password IS NULL", older);
        if (identity == null || Accounts.IsUnproven(identity[1], null))
            throw new RefusalException(NoSuchLord);
        Bind(userId, (long)identity[0]!);
    }

    /// <returns>The id of the new account.</returns>
    private string Register(string username, string password)
    {
        if (username.Length == 0 || !username.All(static c => char.IsAsciiLetterOrDigit(c) || c is '@' or '.' or '_'))
            throw new RefusalException("s_username_format_error");
        // Game logins name the account by this id alone, so it can't be guessed.
        var userId = Accounts.NewSecret();
        if (Sql.Run("INSERT OR IGNORE INTO platform_accounts VALUES (@0, @1, @2)", username, userId,
            Protect(password)) == 0)
            throw new RefusalException("s_username_taken");
        return userId;
    }

    private static string Protect(string password) =>
        password.Length > 0 ? Accounts.HashPassword(password) : throw new RefusalException("s_password_can_not_empty");

    private void TakeNewPassword() =>
        Sql.Run("UPDATE platform_accounts SET password = @1 WHERE username = @0", Username,
            Protect(Form.Text("new_password")));

    private string SignInOrRegister() =>
        Sql.First("SELECT 1 FROM platform_accounts WHERE username = @0", Username) == null
            ? Register(Username, Password)
            : SignIn(Password);

    private string SignIn(string password) => Find(password) ?? throw new RefusalException(LoginFailed);

    /// <returns>The id of the account; null unless the password is its own.</returns>
    private string? Find(string password) =>
        Sql.First("SELECT user_id, password FROM platform_accounts WHERE username = @0", Username) is { } account
            && Accounts.VerifyPassword(password, (string)account[1]!) ? (string)account[0]! : null;

    private void Bind(string userId, long player)
    {
        Sql.Run("INSERT OR IGNORE INTO identities VALUES (@0, 'pelmo', @1, NULL, '')", Accounts.HashIdentity(userId),
            player);
        if (Sql.Value<long>("SELECT player FROM identities WHERE uid = @0", Accounts.HashIdentity(userId)) != player)
            throw new RefusalException("s_account_has_lord");
        Answer(userId);
    }

    private void Answer(string userId)
    {
        Reply["userID"] = userId;
        Reply["token"] = Accounts.NewSecret();
    }
}
