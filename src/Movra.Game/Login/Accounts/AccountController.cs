namespace Movra.Game;

/// <summary>
/// Binds external accounts and a phone number to the player, and switches this device to another player by changing the
/// identity that signs in next.
/// </summary>
public class AccountController : XActorBehaviour
{
    private const string Apple = "AS";
    private const string Phone = "PH";

    /// <summary>Maps each kind of external account to the service that signs it in.</summary>
    private static readonly Dictionary<string, string> s_services = new()
    {
        ["GP"] = "google", ["FB"] = "facebook", ["GC"] = "GC", [Apple] = Apple, ["HW"] = "HW",
    };

    /// <summary>
    /// Whether to ask the player to bind an account: the server allows it, and none is bound yet, except perhaps a
    /// Huawei account.
    /// </summary>
    public bool ShouldBind => CanBind && !CheckAccountState();

    /// <summary>Whether the server configuration allows players to bind accounts.</summary>
    public static bool CanBind => ResourceManager.serverConfig.GetBool("urge_binding", true);

    private PropController Store => Object.GetPropController();

    /// <summary>
    /// Fetches the player's bound accounts. The reply holds their ids in "binding_data" and their names in
    /// "binding_name", by kind.
    /// </summary>
    public void GetLinkInfo(UIEventCallback? cb) => Request("MbAccountsBindingView", new JsonTree(), reply =>
    {
        if (this == null)
            return;
        Store.UpdatePropertySet(new JsonTree { ["binding_data"] = reply });
        cb?.Invoke(reply);
    });

    /// <summary>Lets the player sign in to an external account, and binds it.</summary>
    public void Bind(string type, UIEventCallback cb) => SignInToVerify(type, account =>
    {
        var extra = type == "FB" ? JsonTree.Create("pf_access_token", account.GetString("token")) : null;
        ReqBind(account.GetString("userID"), type, account.GetString("user_name"), extra, cb);
    });

    public void ReqBind(string bindUID, string bindType, string bind_name, JsonTree? extraData, UIEventCallback cb)
    {
        var form = JsonTree.Create("bind_uid", bindUID, "type", bindType, "bind_name", bind_name);
        if (extraData is not null)
            form.Merge(extraData);
        Request("MbAccountsBinding", form, reply =>
        {
            cb(reply);
            UseAccount(bindUID, bindType, bindType);
            if (bindType != Apple)
                LoginIdentity.as_id = "";
        });
    }

    public void UnBind(string bindUID, string bindType, UIEventCallback cb) =>
        Request("MbAccountsUnbinding", JsonTree.Create("bind_uid", bindUID, "type", bindType), reply =>
    {
        if (bindUID != LoginIdentity.userID)
        {
            cb(reply);
            return;
        }
        LoginIdentity.Forget();
        UpdateState.GoToLogin();
    });

    public void BindPhone(string phone, string password, string repeatedPassword, UIEventCallback cb) =>
        Request("phoneAccountsBinding", JsonTree.Create("phone", phone, "pw", password, "confirm_pw", repeatedPassword),
            reply =>
    {
        UsePhone(phone, password);
        UIMgr.instance.ShowMessage("Maincity_428");
        cb(reply);
    });

    public void UnBindPhone(string password) => Request("phoneAccountsUnbinding", JsonTree.Create("pw", password), _ =>
    {
        LoginIdentity.Forget();
        LoginIdentity.userPW = LoginIdentity.as_id = "";
        UpdateState.GoToLogin();
    });

    /// <summary>Switches this device to the player to whom a phone number is bound.</summary>
    public void SwitchPhone(string phone, string password) =>
        Request("checkPhonePassword", JsonTree.Create("phone", phone, "pw", password), _ =>
        {
            UsePhone(phone, password);
            UpdateState.GoToLogin();
        });

    /// <summary>
    /// Lets the player sign in to an external account, and switches this device to the player to whom it is bound.
    /// </summary>
    public void Switch(string type) => SignInToVerify(type, account =>
    {
        var userID = account.GetString("userID");
        AccountMgr.instance.CheckFidIsExist(userID, answer =>
        {
            if (answer.GetString("result") != "ok")
                return;
            UseAccount(userID, type, account.GetString("login_platform_id"));
            UpdateState.GoToLogin();
        });
    });

    /// <summary>Whether an account other than a Huawei account is bound.</summary>
    public bool CheckAccountState() => Store.GetSubJsonTree("binding_data.binding_data") is { } ids
        && ids.GetKeys().Exists(kind => kind != "HW" && ids.GetString(kind).Length > 0);

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.instance.eventService.SetEventListener(
            "third_party_login_on_success", this, static e => AccountMgr.instance.On_third_party_login_on_success(e));
    }

    private static void SignInToVerify(string type, UIEventCallback onVerified)
    {
        if (!s_services.TryGetValue(type, out var service))
            return;
        AccountMgr.instance.GetAccountLoginID(service, account =>
        {
            if (account.GetString("userID").Length > 0)
                onVerified(account);
            else
                Log.Error(type == Apple ? "Apple Sign in Error" : $"the account of {type} has no id");
        }, enLoginActionType.Verify);
    }

    /// <summary>
    /// Stores the identity for the next sign-in. For an Apple account, this is the device's id, and the account's id is
    /// stored separately.
    /// </summary>
    private static void UseAccount(string userID, string type, string platform)
    {
        if (type == Apple)
            LoginIdentity.as_id = userID;
        LoginIdentity.userID = type == Apple ? AccountMgr.GetDeviceUniqueIdentifier() : userID;
        LoginIdentity.platform = platform;
    }

    private static void UsePhone(string phone, string password)
    {
        (LoginIdentity.userID, LoginIdentity.userPW) = (phone, password);
        LoginIdentity.platform = Phone;
        LoginIdentity.as_id = "";
    }

    private static void Request(string method, JsonTree form, Action<JsonTree> onSuccess) =>
        GlobalManager.requestMgr.Request("UserAction." + method, form, (_, _, _, reply) => onSuccess(reply));
}
