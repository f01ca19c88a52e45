namespace Movra.Game;

public partial class ZubCityController
{
    /// <summary>Returns how many marches the player may have at the same time.</summary>
    public int GetMarchLimit() =>
        (ConfigManager.GetConfig("payment_vip_effect", Text(Store.GetInt("user_info.vip_lv")))
            ?.GetInt("vip_effect.array_increase") ?? 0)
        + CastleEffect("array_limit")
        + (int)Object.GetZubBuffController().GetTotalBuffValue("10_array_limit");

    /// <summary>
    /// Whether another march may start. If not, reloads the list of marches, because it may be outdated.
    /// </summary>
    public bool CheckMarch()
    {
        var world = Object.GetWorldController();
        if (world.marchQueueList.Count < GetMarchLimit())
            return true;
        world.ReqMarchQueueData();
        return false;
    }

    /// <summary>Returns how many heroes may join a march.</summary>
    public int GetHeroMarchLimit() => GetCurBuildingCfg(EnumBuildName.Castle)?.GetInt("effect.hero_limit") ?? 0;
}
