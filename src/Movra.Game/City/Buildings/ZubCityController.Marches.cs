namespace Movra.Game;

public partial class ZubCityController
{
    /// <summary>How many armies may be out at a time.</summary>
    public int GetMarchLimit() =>
        (ConfigManager.GetConfig("payment_vip_effect", Text(Store.GetInt("user_info.vip_lv")))
            ?.GetInt("vip_effect.array_increase") ?? 0)
        + CastleEffect("array_limit")
        + (int)Object.GetZubBuffController().GetTotalBuffValue("10_array_limit");

    /// <summary>
    /// Whether another army may leave. If not, the list of marches is fetched anew: it may be out of date.
    /// </summary>
    public bool CheckMarch()
    {
        var world = Object.GetWorldController();
        if (world.marchQueueList.Count < GetMarchLimit())
            return true;
        world.ReqMarchQueueData();
        return false;
    }

    /// <summary>How many heroes may march.</summary>
    public int GetHeroMarchLimit() => GetCurBuildingCfg(EnumBuildName.Castle)?.GetInt("effect.hero_limit") ?? 0;
}
