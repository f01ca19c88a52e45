using System.Security.Cryptography;

namespace Movra.Server;

/// <summary>The account platform: named accounts, generated guest accounts, and paying.</summary>
internal sealed class pelmoUserMgr : GameAction
{
    private const string LoginFailed = "s_account_login_failed";
    private const string GuestPrefix = "guest_";
    private const string NoSuchLord = "s_lord_not_found";
    private const string WrongClaim = "wrong_claim";
    private const int MaxWrongClaimsPerDay = 3;

    /// <summary>The characters of security codes. None of them look alike in handwriting.</summary>
    private const string CodeCharacters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    private string Username => Form.Text("username");

    private string Password => Form.Text("password");

    /// <summary>
    /// Whether the password has already been changed. This happens when the first reply was lost and the client repeats
    /// the request.
    /// </summary>
    private bool IsPasswordChanged => FindAccount(Form.Text("new_password")) != null;

    [Anonymous]
    public void register()
    {
        if (Form.Text("login_mode") != "guest")
        {
            // The account may exist already: from another device, or from an earlier request whose reply was lost.
            ReplyWithAccount(FindAccount(Password) ?? Register(Username, Password));
            return;
        }
        var username = GuestPrefix + Accounts.NewSecret()[..12];
        var password = Accounts.NewSecret();
        ReplyWithAccount(Register(username, password));
        (Reply["username"], Reply["password"]) = (username, password);
    }

    /// <summary>
    /// Signs in. An unknown guest account is registered, because it may come from another server or from an older
    /// database.
    /// </summary>
    [Anonymous]
    public void login() => ReplyWithAccount(
        Username.StartsWith(GuestPrefix, StringComparison.Ordinal) ? SignInOrRegister() : SignIn(Password));

    [Anonymous]
    public void changePassword()
    {
        if (IsPasswordChanged)
            return;
        SignIn(Form.Text("old_password"));
        SetNewPassword();
    }

    /// <summary>
    /// Creates a code with which a forgotten password can be replaced once. Earlier codes become invalid.
    /// </summary>
    [Anonymous]
    public void securityCode()
    {
        SignIn(Password);
        var code = RandomNumberGenerator.GetString(CodeCharacters, 16);
        Sql.Run("INSERT OR REPLACE INTO security_codes VALUES (@0, @1)", Username, Accounts.HashPassword(code));
        Reply["security_code"] = string.Join('-', code.Chunk(4).Select(static group => new string(group)));
    }

    [Anonymous]
    public void resetPassword()
    {
        if (IsPasswordChanged)
            return;
        var code = string.Concat(Form.Text("security_code").ToUpperInvariant().Where(char.IsAsciiLetterOrDigit));
        if (Sql.Value<string>("SELECT code FROM security_codes WHERE username = @0", Username) is not { } stored
            || !Accounts.VerifyPassword(code, stored))
            throw new RefusalException("s_security_code_wrong");
        Sql.Run("DELETE FROM security_codes WHERE username = @0", Username);
        SetNewPassword();
    }

    /// <summary>Delivers an order for play money. Clients send the price without its cents.</summary>
    public void pay() =>
        Orders.Deliver(Player, Form.Tree("userdata"), price => Math.Abs(Form.Int("price") - price) < 1);

    /// <summary>
    /// Links the account to a player who is identified by id, name, level and experience. Others can see or guess
    /// these, so this is a last resort: the configuration has to allow it, the lord must not have an account yet, and
    /// there are only a few attempts a day.
    /// </summary>
    [Anonymous]
    public void checkBindPelmoAccount()
    {
        var id = Player.IdOf(Form.Text("id"));
        // A lord that is already linked to this same account is accepted, because the reply to the first request may
        // have been lost.
        var ownIdentity = Accounts.HashIdentity(FindAccount(Password) ?? "");
        if (!Services.Files.IsEnabled("show_pelmo_bind_account") || Tx.FindPlayer(id) is not { IsNpc: false } lord
            || lord.GetTally(WrongClaim, scope: lord.Today) >= MaxWrongClaimsPerDay
            || Sql.First("SELECT 1 FROM identities WHERE player = @0 AND kind <> 'GU' AND uid <> @1", id,
                ownIdentity) != null)
            throw new RefusalException(NoSuchLord);
        if (lord.Data.Text("lord.name") == Form.Text("name")
            && lord.Data.Text("lord.lv") == Form.Text("level")
            && lord.Data.Text("lord.exp") == Form.Text("exp"))
        {
            LinkPlayer(SignInOrRegister(), id);
            return;
        }
        lord.CountDeed(WrongClaim);
        // Reports the failure without a refusal, which would undo the count of attempts.
        ResultCode = NoSuchLord;
    }

    /// <summary>Links the account to the player of an older identity.</summary>
    [Anonymous]
    public void bindPelmoAccount()
    {
        var userId = SignInOrRegister();
        var olderIdentity = Accounts.HashIdentity(Form.Text("userID"));
        var identity =
            Sql.First("SELECT player, kind FROM identities WHERE uid = @0 AND password IS NULL", olderIdentity);
        if (identity == null || Accounts.IsUnverifiable(identity[1], null))
            throw new RefusalException(NoSuchLord);
        LinkPlayer(userId, (long)identity[0]!);
    }

    /// <returns>The id of the new account.</returns>
    private string Register(string username, string password)
    {
        if (username.Length == 0 || !username.All(static c => char.IsAsciiLetterOrDigit(c) || c is '@' or '.' or '_'))
            throw new RefusalException("s_username_format_error");
        // Game logins identify the account by this id alone, so it must be impossible to guess.
        var userId = Accounts.NewSecret();
        if (Sql.Run("INSERT OR IGNORE INTO platform_accounts VALUES (@0, @1, @2)", username, userId,
            HashPassword(password)) == 0)
            throw new RefusalException("s_username_taken");
        return userId;
    }

    private static string HashPassword(string password) =>
        password.Length > 0 ? Accounts.HashPassword(password) : throw new RefusalException("s_password_can_not_empty");

    private void SetNewPassword() =>
        Sql.Run("UPDATE platform_accounts SET password = @1 WHERE username = @0", Username,
            HashPassword(Form.Text("new_password")));

    private string SignInOrRegister() =>
        Sql.First("SELECT 1 FROM platform_accounts WHERE username = @0", Username) == null
            ? Register(Username, Password)
            : SignIn(Password);

    private string SignIn(string password) => FindAccount(password) ?? throw new RefusalException(LoginFailed);

    /// <returns>The account's id, or null if the password is wrong.</returns>
    private string? FindAccount(string password) =>
        Sql.First("SELECT user_id, password FROM platform_accounts WHERE username = @0", Username) is { } account
            && Accounts.VerifyPassword(password, (string)account[1]!) ? (string)account[0]! : null;

    private void LinkPlayer(string userId, long player)
    {
        Sql.Run("INSERT OR IGNORE INTO identities VALUES (@0, 'pelmo', @1, NULL, '')", Accounts.HashIdentity(userId),
            player);
        if (Sql.Value<long>("SELECT player FROM identities WHERE uid = @0", Accounts.HashIdentity(userId)) != player)
            throw new RefusalException("s_account_has_lord");
        ReplyWithAccount(userId);
    }

    private void ReplyWithAccount(string userId)
    {
        Reply["userID"] = userId;
        Reply["token"] = Accounts.NewSecret();
    }
}
