namespace Movra.Game;

/// <summary>The player's lord and account, read from the store at each call.</summary>
public partial class MainActorController : LordControllerBase
{
    private const string FirstHead = "H21";
    private static readonly DateTime s_creationEpoch = new(1970, 1, 1, 8, 0, 0);

    /// <summary>When the player signed in, in server seconds.</summary>
    [NotInTemplate]
    public int login_time { get; set; }

    public JsonTree lord => Store.GetSubJsonTree("lord") ?? new JsonTree();
    public string name => Store.GetString("lord.name");
    public string lordName => name;
    public string actor_name => name;
    public string lordNickName => Store.GetString("lord.nickName");
    public string gshortname => Store.GetString("lord.gshortname");
    public string id => Store.GetString("id") is { Length: > 0 } own ? own : uid;
    public string uid => Store.GetString("lord.uid");
    public string uidk => Store.GetString("lord.uidk");
    public string zubUID => uidk;
    public string platformUID => Store.GetString("platform_user_id");
    public int sword => Store.GetInt("lord.sword");
    public int titleID => Store.GetInt("lord.titleId");
    public string CountryCode => Store.GetString("lord.country_code");

    // Where the lord's city stands.
    public int k => Store.GetInt("lord.k");
    public int x => Store.GetInt("lord.x");
    public int y => Store.GetInt("lord.y");

    public string nation_id => Store.GetString("k");
    public string nation_name => "S" + nation_id;

    public string create_time => $"{(long)(Store.GetTime("create_time") - s_creationEpoch).TotalSeconds}";

    public LordState state => (LordState)Store.GetInt("lord.lordState");

    /// <summary>The sprite of what keeps the lord away; empty while he is at home.</summary>
    public string stateIcon => state switch
    {
        LordState.LORD_STATE_MARCH or LordState.LORD_STATE_SHELTER => "image_chuzhan",
        LordState.LORD_STATE_DIED => "image_yisiwang",
        LordState.LORD_STATE_PRISON => "image_qiujin",
        _ => "",
    };

    /// <summary>The hero whose portrait others see.</summary>
    public string head => Store.GetString("lord.head") is ['H', ..] hero ? hero : FirstHead;

    /// <summary>
    /// The player's hero who stands for the lord: not always that of the portrait, which can be bought.
    /// </summary>
    public string lordHero => Store.GetString("lord.hero") is ['H', ..] hero ? hero : head;

    /// <summary>Whether the lord shows a picture of the player's own.</summary>
    public bool lordHead => Store.GetInt("lord.p_head") == 1;

    /// <summary>The portrait of the lord's hero.</summary>
    public string lordAvatar => ConfigManager.Row("hero", head).GetString("icon");

    /// <summary>The figure of the lord's hero; empty before there is a player.</summary>
    public static string lordResPath
    {
        get
        {
            if (GlobalManager.main_actor?.FindMainActorController()?.head is not { } head)
                return "";
            var hero = ConfigManager.GetConfig("hero", head);
            if (hero is null)
                Log.Error("hero == null, head:" + head);
            return hero?.GetString("res_path") ?? "";
        }
    }

    public JsonTree? resources => Store.GetSubJsonTree("user_info.score");

    [NotInTemplate]
    public long gold
    {
        get => Amount("G");
        set => Store.SetInt64("user_info.score.G", value, fireEvent: false);
    }

    public long money => gold;
    public long diamond => Amount("D");
    public long recharge_diamond => diamond;
    public long rice => Amount("R");
    public long wood => Amount("W");
    public long iron => Amount("I");
    public long stone => Amount("S");
    public long Hep => Amount("HEP");
    public long H_dust => Amount("H_DUST");
    public long M => Amount("M");

    public int vip_level => Store.GetInt("user_info.vip_lv");
    public int vip_pointLevel => vip_level;
    public int svip_level => vip_level;
    public int real_vip_level => vip_level;
    public int vip_time => Store.GetInt("user_info.vip_time");

    /// <summary>Seconds before its end from which on work can be finished for nothing.</summary>
    public int vip_free_time =>
        ConfigManager.GetConfig("payment_vip_effect", vip_level)?.GetInt("vip_effect.free_time") ?? 0;

    public string currency => Store.GetString("currency", "USD");
    public float usd_exchange_inverse => Store.GetFloat("usd_exchange_inverse", 1);
    public JsonTree CelebrationData => Store.GetSubJsonTree("celebration") ?? new JsonTree();

    public JsonTree? GetSevenTaskView(int flag) => Store.GetSubJsonTree($"sevenTaskView{flag}");

    /// <summary>The amount of a resource or of diamonds; 0 for anything else.</summary>
    public long GetRes(string id) => id is "W" or "S" or "I" or "R" or "G" or "D" ? Amount(id) : 0;

    /// <param name="bol">Tells the player what is missing.</param>
    public bool checkMoney(string type, int num, bool bol)
    {
        var isEnough = GetRes(type) >= num;
        ShowMessage("res_missing_" + type, bol && !isEnough);
        return isEnough;
    }

    /// <summary>The portrait of an avatar, by its hero's id or number; the lord's own for any other.</summary>
    public string GetLordHeadName(string id) =>
        (ConfigManager.GetConfig("hero", id) ?? ConfigManager.GetConfig("hero", "H" + id))?.GetString("icon")
            ?? lordAvatar;

    /// <summary>The sprite of the hero whom a player has chosen as his head.</summary>
    public static string GetHeadSpriteName2(string? avatar) => HeroOfHead(avatar).GetString("icon");

    public string GetHeadSpriteName(string? avatar) => GetHeadSpriteName2(avatar);

    /// <summary>Shows the lord as he has chosen to look.</summary>
    public void ShowHead(Picture widget) =>
        Object.GetZubPropController().ShowHead(widget, lordAvatar, lordHead ? uidk : null);

    public string GetLordModeResPathByHeadId(string? head) => HeroOfHead(head).GetString("res_path");

    /// <summary>The figure of an appearance that a new player can choose; empty for any other.</summary>
    public static string GetModelPathByActorID(string actor_id) => actor_id switch
    {
        "1001" => "nanzhujue",
        "2001" => "nvzhujue",
        _ => "",
    };

    public void SetLordSword(int sword) => Store.UpdatePropertySet(new JsonTree { ["lord.sword"] = sword });

    public void SetLordAvatar(string avatar) =>
        Store.UpdatePropertySet(new JsonTree { ["lordAvatar"] = avatar, ["lord.head"] = avatar });

    protected override void OnStart()
    {
        base.OnStart();
        WatchLevel();
        WatchRecovery();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_SYNC_SWORD, this, e => SetLordSword(e.ps.GetInt("sword")));
        if (!string.IsNullOrEmpty(ZubBridge.instance.access_token))
            ViewLordInfo(null);
    }

    private static JsonTree HeroOfHead(string? head) =>
        ConfigManager.Row("hero", head) is { IsEmpty: false } hero ? hero : ConfigManager.Row("hero", FirstHead);

    private long Amount(string code) => Store.GetInt64("user_info.score." + code);
}
