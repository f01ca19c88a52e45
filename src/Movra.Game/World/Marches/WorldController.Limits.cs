namespace Movra.Game;

// What screens ask before they send an army.
public partial class WorldController
{
    /// <summary>The soldiers of a march without heroes.</summary>
    public int GetDefaultTroopsNums()
    {
        var buffs = Object.GetZubBuffController();
        return MarchRule.Soldiers(Object.GetZubCityController().maxArmySize,
            buffs.GetBuffValue("10_march_size"), buffs.GetTimeBuffValue("10_march_size"));
    }

    /// <summary>How many soldiers may follow those whom the player has at a building already.</summary>
    public int GetSupplyTroopsMaxNums(
        int building_remain_limit, int alreadyArriveMineNums, List<JsonTree> alreadyArriveHeroList,
        JsonTree? selectToPlayHero, bool isPublish, bool isWonder)
    {
        var own = GetDefaultTroopsNums() + LedBy(selectToPlayHero?.GetSubJsonTree("hero"));
        var max = Math.Min(own, own + alreadyArriveHeroList.Sum(LedBy) - alreadyArriveMineNums);
        return isPublish && isWonder ? max : Math.Min(max, building_remain_limit);
    }

    /// <summary>How many soldiers the heroes lead whose ids are the keys of a tree.</summary>
    public int LedBy(JsonTree? heroes) =>
        heroes?.Keys.Select(Object.GetHeroController().GetHeroByID).OfType<JsonTree>()
            .Sum(HeroController.GetHeroArmyLimit) ?? 0;

    /// <summary>
    /// 1 for a castle that stands on its alliance's land in the ancient realm, which protects it; else 0.
    /// </summary>
    public int CanAttackPlayer(int k, int x, int y, string gid, bool showTip) =>
        Check(GlobalManager.IS_ANCIENT && gid != "" && CheckGirdIsTerritoryExcludeInactivity(k, x, y, gid)
            ? "attack_forbid_ancient"
            : null, showTip)
            ? 0
            : 1;
}
