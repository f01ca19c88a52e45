namespace Movra.Server;

// The accounts with which a player can log in: one of each kind, besides the identity of his device.
internal sealed partial class UserAction
{
    private const string Phone = "PH";
    private const string MismatchCode = "account_binding_tips14";
    private static readonly string[] s_kinds = ["GP", "FB", "GC", "AS", "HW", Phone];

    public static bool CanBeBound(string kind) => s_kinds.Contains(kind);

    public void MbAccountsBindingView()
    {
        var (ids, names) = (Reply.GetOrAdd("binding_data"), Reply.GetOrAdd("binding_name"));
        foreach (var kind in s_kinds)
        {
            var identity = Sql.First(
                "SELECT name, password FROM identities WHERE player = @0 AND kind = @1", Player.Id, kind);
            // Hides an identity that no longer works for logging in, so that the player doesn't rely on it.
            if (identity != null && Accounts.IsUnverifiable(kind, identity[1]))
                identity = null;
            ids[kind] = identity == null ? "" : Player.ServerData.Text("bound." + kind);
            names[kind] = (string?)identity?[0] ?? "";
        }
    }

    /// <summary>
    /// Always refuses, because this server can't check with an outside service that the account belongs to the player.
    /// </summary>
    public void MbAccountsBinding() => throw new RefusalException("account_unproven");

    public void MbAccountsUnbinding()
    {
        var uid = Accounts.HashIdentity(Form.Text("bind_uid"));
        var kind = Form.Text("type");
        if (kind == Phone
            || Sql.Run("DELETE FROM identities WHERE uid = @0 AND kind = @1 AND player = @2", uid, kind,
                Player.Id) == 0)
            throw new RefusalException(MismatchCode);
    }

    public void phoneAccountsBinding()
    {
        var (phone, password) = (Form.Text("phone"), Form.Text("pw"));
        if (phone.Length < 5 || password.Length == 0 || password != Form.Text("confirm_pw"))
            throw new RefusalException("Maincity_427");
        Bind(Player, phone, Phone, Accounts.HashPassword(password), phone);
    }

    public void phoneAccountsUnbinding()
    {
        var stored = Sql.Value<string>(
            "SELECT password FROM identities WHERE player = @0 AND kind = @1", Player.Id, Phone);
        if (stored == null || !Accounts.VerifyPassword(Form.Text("pw"), stored))
            throw new RefusalException(MismatchCode);
        Sql.Run("DELETE FROM identities WHERE player = @0 AND kind = @1", Player.Id, Phone);
    }

    public void checkPhonePassword()
    {
        var phone = Accounts.HashIdentity(Form.Text("phone"));
        var stored = Sql.Value<string>("SELECT password FROM identities WHERE uid = @0 AND kind = @1", phone, Phone);
        if (stored == null || !Accounts.VerifyPassword(Form.Text("pw"), stored))
            throw new RefusalException(MismatchCode);
    }

    public void checkBindingExist()
    {
        var identity = Sql.First(
            "SELECT kind, password FROM identities WHERE uid = @0", Accounts.HashIdentity(Form.Text("fid")));
        Reply["is_exist"] = identity != null && !Accounts.IsUnverifiable(identity[0], identity[1]) ? 1 : 0;
    }

    internal static void Bind(Player player, string uid, string kind, string? password, string name)
    {
        var sql = player.Tx.Sql;
        if (uid.Length is 0 or > Accounts.MaxIdentityLength || !CanBeBound(kind)
            || sql.Value<long>("SELECT player FROM identities WHERE uid = @0", Accounts.HashIdentity(uid)) != 0)
            throw new RefusalException(MismatchCode);
        sql.Run("DELETE FROM identities WHERE player = @0 AND kind = @1", player.Id, kind);
        sql.Run(
            "INSERT INTO identities VALUES (@0, @1, @2, @3, @4)", Accounts.HashIdentity(uid), kind, player.Id, password,
            name);
        // Stores the id itself, not only its hash, because clients show it and send it to unbind the account.
        player.ServerData.Set("bound." + kind, uid);
    }
}
