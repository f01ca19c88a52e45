namespace Movra.Game;

// Which hero could grow now.
public partial class HeroController
{
    private const string ExchangeFeature = "HEROS";

    /// <summary>Whether universal stones can be exchanged yet.</summary>
    /// <param name="tip">What it still takes.</param>
    public static bool CheckHeroSFunctionIsUnlock(out string? tip)
    {
        var features = GlobalManager.main_actor!.GetFeatureController();
        tip = features.CheckFeatureIsUnlock(ExchangeFeature) ? null : features.GetUnlockTip(ExchangeFeature);
        return tip is null;
    }

    /// <summary>
    /// The universal stone that can be exchanged for a hero's; null when there is none, or the exchange is still
    /// locked.
    /// </summary>
    public static string? GetHeroSStrong(string hero_id)
    {
        if (hero_id.Length == 0 || !CheckHeroSFunctionIsUnlock(out _))
            return null;
        return (ConfigManager.GetConfig("heros_exchang") ?? JsonTree.Empty)
            .FirstOrDefault(row => row.Value is JsonTree heroes && heroes.GetInt($"{hero_id}S.exchang") == 1).Key;
    }

    public void CheckHeroRed()
    {
        foreach (var (id, value) in ownHero)
        {
            if (value is not JsonTree hero)
                continue;
            RedPoints.SetHandleState($"hero.{id}.activate", false);
            RedPoints.SetHandleState($"hero.{id}.up_lv", HeroCanUpLV(hero, false));
            CheckHeroCanEquipRed(hero);
            // A hero who can breach has all his stars, so he needs no stones either.
            var canRise = HeroCanUpStar(hero, out var owned, out var needed);
            RedPoints.SetHandleState($"hero.{id}.brech", HeroCanUpQuality(hero, true));
            RedPoints.SetHandleState($"hero.{id}.up_star", canRise);
            if (GetHeroSStrong(id) is { } universal)
                RedPoints.SetHandleState($"hero.{id}.exChang",
                    owned < needed && Items.GetItemCount(universal) >= needed - owned);
        }
        foreach (var hero in GetNoActivateHeros(static _ => true))
            RedPoints.SetHandleState($"hero.{hero.GetString("id")}.activate", CanSummon(hero));
    }

    /// <summary>
    /// Marks the slots for which the bag holds something better, and of the others those that can be strengthened.
    /// </summary>
    public void CheckHeroCanEquipRed(JsonTree hero)
    {
        var id = hero.GetString("id");
        var fitting = Items.GetEquipListByHeroType(RowOf(id).GetInt("hero_type"), false);
        List<JsonTree>? stones = null;
        for (var slot = 1; slot <= EquipSlots; slot++)
        {
            var worn = GetHeroEquip(hero, slot, true);
            var strength = ZubItemController.GetEquipStrength(worn);
            var hasBetter = Items.GetEquipListByPosInEquipList(slot, fitting, false)
                .Exists(piece => ZubItemController.GetEquipStrength(piece) > strength);
            var canRise = !hasBetter && worn is not null && CanHeroEquipStrengthByEquip(worn, stones ??= EquipStones());
            RedPoints.SetHandleState(StrengthNode(id, slot), canRise);
            RedPoints.SetHandleState($"hero.{id}.equip.{slot}", hasBetter);
        }
        RedPoints.SetHandleState($"hero.{id}.equip.{MedalSlot}", BetterMedal(hero) is not null);
    }

    /// <summary>Marks the pieces of a hero that can be strengthened, and tells whether there is one.</summary>
    public bool CheckHeroEquipStrength(JsonTree hero)
    {
        var stones = EquipStones();
        var any = false;
        for (var slot = 1; slot <= EquipSlots; slot++)
        {
            var canRise = CanHeroEquipStrengthByEquip(GetHeroEquip(hero, slot, true), stones);
            RedPoints.SetHandleState(StrengthNode(hero.GetString("id"), slot), canRise);
            any |= canRise;
        }
        return any;
    }

    private static string StrengthNode(string id, int slot) => $"strength_hero.{id}.strength.{slot}";

    private List<JsonTree> EquipStones() => Items.GetBagItemsByType((int)enItemType.EQ_EXP);
}
