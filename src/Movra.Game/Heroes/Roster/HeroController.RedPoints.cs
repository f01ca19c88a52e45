namespace Movra.Game;

// Sets the badges of heroes that can be improved now.
public partial class HeroController
{
    private const string ExchangeFeature = "HEROS";

    /// <summary>Whether the exchange of universal soul stones is unlocked.</summary>
    /// <param name="tip">Receives a text that says how the exchange is unlocked; null if it is unlocked.</param>
    public static bool CheckHeroSFunctionIsUnlock(out string? tip)
    {
        var features = GlobalManager.main_actor!.GetFeatureController();
        tip = features.CheckFeatureIsUnlock(ExchangeFeature) ? null : features.GetUnlockTip(ExchangeFeature);
        return tip is null;
    }

    /// <summary>
    /// Returns the universal stone that can be exchanged for the hero's soul stones, or null if there is none or the
    /// exchange is locked.
    /// </summary>
    public static string? GetHeroSStrong(string hero_id)
    {
        if (hero_id.Length == 0 || !CheckHeroSFunctionIsUnlock(out _))
            return null;
        return (ConfigManager.GetConfig("heros_exchang") ?? JsonTree.Empty)
            .FirstOrDefault(row => row.Value is JsonTree heroes && heroes.GetInt($"{hero_id}S.exchang") == 1).Key;
    }

    /// <summary>Updates the badges of all heroes.</summary>
    public void CheckHeroRed()
    {
        foreach (var (id, value) in ownHero)
        {
            if (value is not JsonTree hero)
                continue;
            RedPoints.SetHandleState($"hero.{id}.activate", false);
            RedPoints.SetHandleState($"hero.{id}.up_lv", HeroCanUpLV(hero, false));
            CheckHeroCanEquipRed(hero);
            // If the hero has all stars, both counts are 0, so the badge for exchanging stones stays off.
            var canAddStar = HeroCanUpStar(hero, out var owned, out var needed);
            RedPoints.SetHandleState($"hero.{id}.brech", HeroCanUpQuality(hero, true));
            RedPoints.SetHandleState($"hero.{id}.up_star", canAddStar);
            if (GetHeroSStrong(id) is { } universal)
                RedPoints.SetHandleState($"hero.{id}.exChang",
                    owned < needed && Items.GetItemCount(universal) >= needed - owned);
        }
        foreach (var hero in GetNoActivateHeros(static _ => true))
            RedPoints.SetHandleState($"hero.{hero.GetString("id")}.activate", CanSummon(hero));
    }

    /// <summary>
    /// Sets the badges of a hero's equipment slots: one for a better piece in the bag, or else one for a worn piece
    /// that can be strengthened.
    /// </summary>
    public void CheckHeroCanEquipRed(JsonTree hero)
    {
        var id = hero.GetString("id");
        var fittingPieces = Items.GetEquipListByHeroType(GetHeroRow(id).GetInt("hero_type"), false);
        List<JsonTree>? stones = null;
        for (var slot = 1; slot <= EquipSlotCount; slot++)
        {
            var worn = GetHeroEquip(hero, slot, true);
            var strength = ZubItemController.GetEquipStrength(worn);
            var hasBetter = Items.GetEquipListByPosInEquipList(slot, fittingPieces, false)
                .Exists(piece => ZubItemController.GetEquipStrength(piece) > strength);
            var canStrengthen = !hasBetter && worn is not null
                && CanHeroEquipStrengthByEquip(worn, stones ??= GetEquipStones());
            RedPoints.SetHandleState(GetStrengthRedPointKey(id, slot), canStrengthen);
            RedPoints.SetHandleState($"hero.{id}.equip.{slot}", hasBetter);
        }
        RedPoints.SetHandleState($"hero.{id}.equip.{MedalSlot}", BetterMedal(hero) is not null);
    }

    /// <summary>
    /// Sets the badges of a hero's worn pieces that can be strengthened, and returns whether there are any.
    /// </summary>
    public bool CheckHeroEquipStrength(JsonTree hero)
    {
        var stones = GetEquipStones();
        var canStrengthenAny = false;
        for (var slot = 1; slot <= EquipSlotCount; slot++)
        {
            var canStrengthen = CanHeroEquipStrengthByEquip(GetHeroEquip(hero, slot, true), stones);
            RedPoints.SetHandleState(GetStrengthRedPointKey(hero.GetString("id"), slot), canStrengthen);
            canStrengthenAny |= canStrengthen;
        }
        return canStrengthenAny;
    }

    private static string GetStrengthRedPointKey(string id, int slot) => $"strength_hero.{id}.strength.{slot}";

    private List<JsonTree> GetEquipStones() => Items.GetBagItemsByType((int)enItemType.EQ_EXP);
}
