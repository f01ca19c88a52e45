namespace Movra.Game;

/// <summary>Writes the player's data from the server into the property store.</summary>
public sealed partial class ZubPropController : XActorBehaviour
{
    private PropController m_propCtrl = null!;

    /// <summary>The signed-in player's id, for comparison with the ids of other players.</summary>
    public static string uidk { get; private set; } = "";

    /// <summary>The id of the player's alliance.</summary>
    public string gid => m_propCtrl.GetString("group.gid");

    /// <summary>The kingdom that the player is viewing.</summary>
    [NotInTemplate]
    public int k
    {
        get => m_propCtrl.GetInt("k");
        set
        {
            if (m_propCtrl == null)
            {
                Log.Error("PropController is null");
                return;
            }
            m_propCtrl.SetInt("k", value);
            GlobalManager.MAP_ID = Object.GetComponent<ServerListController>()?.GetKingdomMapId(value) ?? 1;
            Object.FindWorldController()?.UpdateAncientState();
        }
    }

    /// <summary>
    /// The kingdom where the player's castle stands now. For his home kingdom, see
    /// <see cref="WorldController.GetHomeKid"/>.
    /// </summary>
    public int k_lord => m_propCtrl.GetInt("lord.k");

    public bool isCrossServer => k_lord != k;

    // The position of the player's castle on the world map.
    public int x => m_propCtrl.GetInt("x");
    public int y => m_propCtrl.GetInt("y");

    /// <summary>
    /// Initializes values and controllers from the login data, which the property store already contains.
    /// </summary>
    public void InitLoginProperty(JsonTree info)
    {
        try
        {
            var now = TimeMgr.instance.GetTimeStamp();
            TimeMgr.instance.LoginTime = now;
            var power = info.GetObject("a_power");
            m_propCtrl.UpdatePropertySet(new JsonTree
            {
                ["a_power"] = power,
                ["last_energy"] = power,
                ["last_energy_time"] = info.GetObject("a_power_t"),
                ["svip_lv"] = info.GetInt("svip_lv"),
            });
            if (info.GetSubJsonTree("payment_first") is { } offers)
            {
                foreach (var time in (ReadOnlySpan<string>)["quick_last_time", "ice_last_time", "h7_last_time"])
                    offers.AddInt(time, now);
            }
            if (info.GetSubJsonTree("ladyInfo") is { } ladies)
                Object.GetComponent<LoverController>()?.initInfo(ladies);
            if (info.GetSubJsonTree("wonderListView") is { } wonders)
                Object.FindWorldController()?.SetWonderInfo(wonders);
            GlobalManager.MAP_ID = info.GetInt("mapId", 1);
            GlobalManager.instance.guideMgr.InitGuide();
            if (Object.FindMainlineController()?.isFirstLogin() == true)
                FunnelManager.SvipLogin(info.GetInt("svip_lv"));
            UserPlatformMgr.instance.currentPayAdapter?.ReplacementOrder("");
            Object.FindZubBuffController()?.UpdateUnionTechBuff();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    public void SyncDiamond(int curDiamond) => SetIfPresent("user_info.score.D", curDiamond);

    public void UpdateBuffInfo(JsonTree? buff_info) => SetIfPresent("mainCityBuff.buff_info", buff_info);

    public void UpdateLordBuff(JsonTree? lord_buff) => SetIfPresent("mainCityBuff.lord_buff", lord_buff);

    protected override void OnStart()
    {
        base.OnStart();
        m_propCtrl = Object.GetPropController();
        uidk = m_propCtrl.GetString("uidk");
    }

    private void SetIfPresent(string path, object? value)
    {
        if (value is not null)
            m_propCtrl.UpdatePropertySet(new JsonTree { [path] = value });
    }
}
