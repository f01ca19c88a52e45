namespace Movra.Game;

/// <summary>The player's lord.</summary>
public class MainActorController : XActorBehaviour
{
    /// <summary>When the player signed in, in server seconds.</summary>
    [NotInTemplate]
    public int login_time { get; set; }

    private PropController Store => Object.GetPropController()!;

    public string name => Store.GetString("lord.name");

    public int level => Store.GetInt("lord.lv");

    public string id => Store.GetString("id") is { Length: > 0 } own ? own : Store.GetString("lord.uid");

    public string uid => Store.GetString("lord.uid");

    /// <summary>The kingdom that the lord is in.</summary>
    public int k => Store.GetInt("k");

    public string uidk => Store.GetString("lord.uidk");

    public string zubUID => uidk;

    public int lordLv => level;

    /// <summary>The energy that comes back by itself.</summary>
    public int maxEnergy => Rules.GetInt("base_energy") + (int)Object.GetZubBuffController()!.GetBuffValue("10_limit_energy");

    /// <summary>From here on the player is warned before he fills up more.</summary>
    public int UseItemEnergy => Rules.GetInt("use_item_energy");

    /// <summary>The energy that the server last told of, and what has come back since.</summary>
    public int energy
    {
        get
        {
            var (told, limit) = (Store.GetInt("a_power"), maxEnergy);
            var passed = Math.Max(0, TimeMgr.instance.GetTimeStamp() - Store.GetInt("last_energy_time"));
            return told >= limit ? told : Math.Min(limit, told + passed / Math.Max(1, Rules.GetInt("time_recover")));
        }
    }

    private static JsonTree Rules => ConfigManager.GetConfig("kelda_rule") ?? JsonTree.Empty;

    public int GetRes(string id) => int.CreateSaturating(Store.GetInt64("user_info.score." + id));

    public int Hep => GetRes("HEP");

    public int M => GetRes("M");

    public int H_dust => GetRes("H_DUST");

    public int diamond => GetRes("D");

    /// <summary>The hero who stands for the lord.</summary>
    public string head => Store.GetString("lord.head") is ['H', ..] hero ? hero : "H21";

    public LordState state => (LordState)Store.GetInt("lord.lordState");

    /// <summary>The sprite of what keeps the lord away; empty while he is at home.</summary>
    public string stateIcon => state switch
    {
        LordState.LORD_STATE_MARCH or LordState.LORD_STATE_SHELTER => "image_chuzhan",
        LordState.LORD_STATE_DIED => "image_yisiwang",
        LordState.LORD_STATE_PRISON => "image_qiujin",
        _ => "",
    };

    public void SetLordSword(int sword) => Store.UpdatePropertySet(new JsonTree { ["lord.sword"] = sword });

    public int vip_level => Store.GetInt("user_info.vip_lv");

    public int vip_pointLevel => vip_level;

    public int sword => Store.GetInt("lord.sword");

    /// <summary>Whether the lord shows a picture of the player's own.</summary>
    public bool lordHead => Store.GetInt("lord.p_head") == 1;

    /// <summary>The portrait of the lord's hero.</summary>
    public string lordAvatar => GetLordHeadName(Store.GetString("lord.head"));

    public string GetLordHeadName(string id) =>
        ConfigManager.GetConfig("hero", id)?.GetString("icon") is { Length: > 0 } icon ? icon : "hero_1";

    /// <summary>Seconds before its end from which on work can be finished for nothing.</summary>
    public int vip_free_time => ConfigManager.GetConfig("payment_vip_effect", vip_level)?.GetInt("vip_effect.free_time") ?? 0;

    /// <summary>The figure of an appearance that a new player can choose; empty for any other.</summary>
    public static string GetModelPathByActorID(string actor_id) => actor_id switch
    {
        "1001" => "nanzhujue",
        "2001" => "nvzhujue",
        _ => "",
    };

    /// <summary>The sprite of the hero whom a player has chosen as his head.</summary>
    public static string GetHeadSpriteName2(string avatar) =>
        (ConfigManager.GetConfig("hero", avatar) ?? ConfigManager.GetConfig("hero", "H21"))?.GetString("icon") ?? "";
}
