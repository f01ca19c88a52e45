namespace Movra.Game;

// How many soldiers a march may have, and which castles it may attack.
public partial class WorldController
{
    /// <summary>Returns how many soldiers a march without heroes can have.</summary>
    public int GetDefaultTroopsNums()
    {
        var buffs = Object.GetZubBuffController();
        return MarchRule.MaxSoldiers(Object.GetZubCityController().maxArmySize,
            buffs.GetBuffValue("10_march_size"), buffs.GetTimeBuffValue("10_march_size"));
    }

    /// <summary>Returns how many more soldiers the player may send to a building where he already has some.</summary>
    public int GetSupplyTroopsMaxNums(
        int building_remain_limit, int alreadyArriveMineNums, List<JsonTree> alreadyArriveHeroList,
        JsonTree? selectToPlayHero, bool isPublish, bool isWonder)
    {
        var marchLimit = GetDefaultTroopsNums() + GetArmyLimit(selectToPlayHero?.GetSubJsonTree("hero"));
        var max = Math.Min(marchLimit, marchLimit + alreadyArriveHeroList.Sum(GetArmyLimit) - alreadyArriveMineNums);
        return isPublish && isWonder ? max : Math.Min(max, building_remain_limit);
    }

    /// <summary>
    /// Returns how many soldiers a group of heroes can lead. The keys of the tree are the heroes' ids.
    /// </summary>
    public int GetArmyLimit(JsonTree? heroes) =>
        heroes?.Keys.Select(Object.GetHeroController().GetHeroByID).OfType<JsonTree>()
            .Sum(HeroController.GetHeroArmyLimit) ?? 0;

    /// <summary>
    /// Returns 0 if a castle can be attacked, or 1 if it is protected because it stands on its alliance's land in the
    /// ancient realm.
    /// </summary>
    public int CanAttackPlayer(int k, int x, int y, string gid, bool showTip) =>
        Check(GlobalManager.IS_ANCIENT && gid != "" && CheckGirdIsTerritoryExcludeInactivity(k, x, y, gid)
            ? "attack_forbid_ancient"
            : null, showTip)
            ? 0
            : 1;
}
