namespace Movra.Game;

/// <summary>The player's lord and account. Most properties read the property store on every call.</summary>
public partial class MainActorController : LordControllerBase
{
    private const string FirstHead = "H21";

    /// <summary>
    /// The time from which <see cref="create_time"/> counts seconds: the Unix epoch in the time zone UTC+8.
    /// </summary>
    private static readonly DateTime s_creationEpoch = new(1970, 1, 1, 8, 0, 0);

    /// <summary>The server time at which the player signed in, in seconds.</summary>
    [NotInTemplate]
    public int login_time { get; set; }

    public JsonTree lord => Store.GetSubJsonTree("lord") ?? new JsonTree();
    public string name => Store.GetString("lord.name");
    public string lordName => name;
    public string actor_name => name;
    public string lordNickName => Store.GetString("lord.nickName");
    public string gshortname => Store.GetString("lord.gshortname");
    public string id => Store.GetString("id") is { Length: > 0 } storedId ? storedId : uid;
    public string uid => Store.GetString("lord.uid");
    public string uidk => Store.GetString("lord.uidk");
    public string zubUID => uidk;
    public string platformUID => Store.GetString("platform_user_id");
    public int sword => Store.GetInt("lord.sword");
    public int titleID => Store.GetInt("lord.titleId");
    public string CountryCode => Store.GetString("lord.country_code");

    // The position of the lord's castle: its kingdom and coordinates.
    public int k => Store.GetInt("lord.k");
    public int x => Store.GetInt("lord.x");
    public int y => Store.GetInt("lord.y");

    public string nation_id => Store.GetString("k");
    public string nation_name => "S" + nation_id;

    public string create_time => $"{(long)(Store.GetTime("create_time") - s_creationEpoch).TotalSeconds}";

    public LordState state => (LordState)Store.GetInt("lord.lordState");

    /// <summary>The sprite that shows why the lord is away; empty while he is at home.</summary>
    public string stateIcon => state switch
    {
        LordState.LORD_STATE_MARCH or LordState.LORD_STATE_SHELTER => "image_chuzhan",
        LordState.LORD_STATE_DIED => "image_yisiwang",
        LordState.LORD_STATE_PRISON => "image_qiujin",
        _ => "",
    };

    /// <summary>The id of the hero whose portrait represents the lord.</summary>
    public string head => Store.GetString("lord.head") is ['H', ..] hero ? hero : FirstHead;

    /// <summary>
    /// The id of the hero who represents the lord. It can differ from <see cref="head"/>, because portraits can be
    /// bought.
    /// </summary>
    public string lordHero => Store.GetString("lord.hero") is ['H', ..] hero ? hero : head;

    /// <summary>Whether the lord's portrait is a photo that the player has uploaded.</summary>
    public bool lordHead => Store.GetInt("lord.p_head") == 1;

    /// <summary>The portrait of the hero whose id is <see cref="head"/>.</summary>
    public string lordAvatar => ConfigManager.Row("hero", head).GetString("icon");

    /// <summary>
    /// The model of the costume that the lord wears. Without a costume, the model of the hero whose id is
    /// <see cref="head"/>. Empty while nobody is signed in.
    /// </summary>
    public static string lordResPath
    {
        get
        {
            if (GlobalManager.main_actor?.FindMainActorController() is not { } actor)
                return "";
            var clothes = actor.lord.SubTree("dressOn").GetKeys().LastOrDefault();
            if (ConfigManager.Row("kelda_fashion_FB", clothes).GetString("res_path") is { Length: > 0 } costume)
                return costume;
            var hero = ConfigManager.GetConfig("hero", actor.head);
            if (hero is null)
                Log.Error("hero == null, head:" + actor.head);
            return hero?.GetString("res_path") ?? "";
        }
    }

    public JsonTree? resources => Store.GetSubJsonTree("user_info.score");

    [NotInTemplate]
    public long gold
    {
        get => GetAmount("G");
        set => Store.SetInt64("user_info.score.G", value, fireEvent: false);
    }

    public long money => gold;
    public long diamond => GetAmount("D");
    public long recharge_diamond => diamond;
    public long rice => GetAmount("R");
    public long wood => GetAmount("W");
    public long iron => GetAmount("I");
    public long stone => GetAmount("S");
    public long Hep => GetAmount("HEP");
    public long H_dust => GetAmount("H_DUST");
    public long M => GetAmount("M");

    public int vip_level => Store.GetInt("user_info.vip_lv");
    public int vip_pointLevel => vip_level;
    public int svip_level => vip_level;
    public int real_vip_level => vip_level;
    public int vip_time => Store.GetInt("user_info.vip_time");

    /// <summary>How many seconds before its end a job can be finished for free.</summary>
    public int vip_free_time =>
        ConfigManager.GetConfig("payment_vip_effect", vip_level)?.GetInt("vip_effect.free_time") ?? 0;

    public string currency => Store.GetString("currency", "USD");
    public float usd_exchange_inverse => Store.GetFloat("usd_exchange_inverse", 1);
    public JsonTree CelebrationData => Store.GetSubJsonTree("celebration") ?? new JsonTree();

    public JsonTree? GetSevenTaskView(int flag) => Store.GetSubJsonTree($"sevenTaskView{flag}");

    /// <summary>Returns the amount of a resource or of diamonds, or 0 for any other id.</summary>
    public long GetRes(string id) => id is "W" or "S" or "I" or "R" or "G" or "D" ? GetAmount(id) : 0;

    /// <param name="bol">Whether to show a message if there isn't enough.</param>
    public bool checkMoney(string type, int num, bool bol)
    {
        var isEnough = GetRes(type) >= num;
        ShowMessage("res_missing_" + type, bol && !isEnough);
        return isEnough;
    }

    /// <summary>
    /// Returns the portrait of a hero, whose id may lack the leading "H". For an unknown hero, returns the lord's own
    /// portrait.
    /// </summary>
    public string GetLordHeadName(string id) =>
        (ConfigManager.GetConfig("hero", id) ?? ConfigManager.GetConfig("hero", "H" + id))?.GetString("icon")
            ?? lordAvatar;

    /// <summary>Returns a hero's portrait, or that of the default hero if the id is unknown.</summary>
    public static string GetHeadSpriteName2(string? avatar) => FindPortraitHero(avatar).GetString("icon");

    public string GetHeadSpriteName(string? avatar) => GetHeadSpriteName2(avatar);

    /// <summary>Shows the photo that the player has uploaded or, if there is none, the lord's portrait.</summary>
    public void ShowPortrait(Picture widget) =>
        Object.GetZubPropController().ShowPortrait(widget, lordAvatar, lordHead ? uidk : null);

    public string GetLordModeResPathByHeadId(string? head) => FindPortraitHero(head).GetString("res_path");

    /// <summary>
    /// Returns the model of one of the two characters offered to new players, or an empty string for any other id.
    /// </summary>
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
        StartLevelUpdates();
        StartRecoveryUpdates();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_SYNC_SWORD, this, e => SetLordSword(e.ps.GetInt("sword")));
        if (!string.IsNullOrEmpty(ZubBridge.instance.access_token))
            ViewLordInfo(null);
    }

    private static JsonTree FindPortraitHero(string? head) =>
        ConfigManager.Row("hero", head) is { IsEmpty: false } hero ? hero : ConfigManager.Row("hero", FirstHead);

    private long GetAmount(string code) => Store.GetInt64("user_info.score." + code);
}
