namespace Movra.Server;

/// <summary>The identities that lead to the player, one of each kind besides the device's own.</summary>
internal sealed partial class UserAction
{
    private const string Phone = "PH";
    private const string Mismatch = "account_binding_tips14";
    private static readonly string[] s_kinds = ["GP", "FB", "GC", "AS", "HW", Phone];

    public static bool CanBeBound(string kind) => s_kinds.Contains(kind);

    public void MbAccountsBindingView()
    {
        var (ids, names) = (Reply.Need("binding_data"), Reply.Need("binding_name"));
        foreach (var kind in s_kinds)
        {
            var identity = Rows.First(
                "SELECT name, password FROM identities WHERE player = @0 AND kind = @1", Player.Id, kind);
            // Nobody should rely on one that won't bring him back.
            if (identity != null && Accounts.IsUnproven(kind, identity[1]))
                identity = null;
            ids[kind] = identity == null ? "" : Player.Own.Text("bound." + kind);
            names[kind] = (string?)identity?[0] ?? "";
        }
    }

    /// <summary>Nobody here can ask an outside service whether the account is the player's.</summary>
    public void MbAccountsBinding() => throw new Refusal("account_unproven");

    public void MbAccountsUnbinding()
    {
        var uid = Accounts.KeyOf(Form.Text("bind_uid"));
        var kind = Form.Text("type");
        if (kind == Phone
            || Rows.Run("DELETE FROM identities WHERE uid = @0 AND kind = @1 AND player = @2", uid, kind,
                Player.Id) == 0)
            throw new Refusal(Mismatch);
    }

    public void phoneAccountsBinding()
    {
        var (phone, password) = (Form.Text("phone"), Form.Text("pw"));
        if (phone.Length < 5 || password.Length == 0 || password != Form.Text("confirm_pw"))
            throw new Refusal("Maincity_427");
        Bind(Player, phone, Phone, Accounts.Protect(password), phone);
    }

    public void phoneAccountsUnbinding()
    {
        var stored = Rows.Value<string>(
            "SELECT password FROM identities WHERE player = @0 AND kind = @1", Player.Id, Phone);
        if (stored == null || !Accounts.Matches(Form.Text("pw"), stored))
            throw new Refusal(Mismatch);
        Rows.Run("DELETE FROM identities WHERE player = @0 AND kind = @1", Player.Id, Phone);
    }

    public void checkPhonePassword()
    {
        var phone = Accounts.KeyOf(Form.Text("phone"));
        var stored = Rows.Value<string>("SELECT password FROM identities WHERE uid = @0 AND kind = @1", phone, Phone);
        if (stored == null || !Accounts.Matches(Form.Text("pw"), stored))
            throw new Refusal(Mismatch);
    }

    public void checkBindingExist()
    {
        var identity = Rows.First(
            "SELECT kind, password FROM identities WHERE uid = @0", Accounts.KeyOf(Form.Text("fid")));
        Reply["is_exist"] = identity != null && !Accounts.IsUnproven(identity[0], identity[1]) ? 1 : 0;
    }

    internal static void Bind(Player player, string uid, string kind, string? password, string name)
    {
        var rows = player.Turn.Rows;
        if (uid.Length is 0 or > Accounts.LongestIdentity || !CanBeBound(kind)
            || rows.Value<long>("SELECT player FROM identities WHERE uid = @0", Accounts.KeyOf(uid)) != 0)
            throw new Refusal(Mismatch);
        rows.Run("DELETE FROM identities WHERE player = @0 AND kind = @1", player.Id, kind);
        rows.Run(
            "INSERT INTO identities VALUES (@0, @1, @2, @3, @4)", Accounts.KeyOf(uid), kind, player.Id, password, name);
        // Clients show it, and name it to unbind it.
        player.Own.Set("bound." + kind, uid);
    }
}
