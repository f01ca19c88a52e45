namespace Movra.Game;

// Handles military ranks, medals, and items that are crafted by recipe.
public partial class HeroController
{
    /// <summary>
    /// The number of the slot for the medal. In the bag, a medal is an ordinary item, not a piece of equipment.
    /// </summary>
    public const int MedalSlot = EquipSlotCount + 1;

    /// <summary>The ids of all medals, from the lowest to the highest.</summary>
    public static IReadOnlyList<string> Medals => ConfigManager.GetConfig("hero_military", "H1")?.GetKeys() ?? [];

    public static int MAX_MILITARY_LV => ConfigManager.GetConfig("hero_military_quality")?.Count ?? 0;

    public static bool CanWearMedal(JsonTree? hero, string medal) =>
        hero?.GetInt("lv") >= ConfigManager.GetConfig("item", medal)?.GetInt("need_herolv");

    /// <summary>
    /// Returns the highest medal in the bag that the hero may wear, or null if it isn't higher than the hero's current
    /// medal.
    /// </summary>
    public string? BetterMedal(JsonTree hero)
    {
        var currentMedal = GetHeroEquip(hero, MedalSlot)?.GetString("id");
        return Medals.LastOrDefault(medal =>
            medal == currentMedal || (Items.GetItemCount(medal) > 0 && CanWearMedal(hero, medal))) is { } best
            && best != currentMedal ? best : null;
    }

    /// <summary>Returns the number of pieces that a hero wears, including the medal.</summary>
    public static int EquipMilitaryNum(JsonTree? hero) =>
        Enumerable.Range(1, MedalSlot).Count(slot => GetHeroEquip(hero, slot) is not null);

    /// <summary>Returns the number of pieces that all the player's heroes wear, including medals.</summary>
    public int HeroEquipMilitaryNum() => this.Sum(EquipMilitaryNum);

    /// <summary>Whether the bag holds any equipment that the hero could wear.</summary>
    public bool CanInlayAtOnce(JsonTree hero) =>
        Enumerable.Range(1, EquipSlotCount).Any(slot => Items.GetHeroPosCanOnEquipList(hero, slot, false).Count > 0);

    /// <summary>Crafts items according to their recipe.</summary>
    public void MilitaryCombine(string item_id, int num_item, UIEventCallback? cb) =>
        Request("militaryCombine", JsonTree.Create("item_id", item_id, "num_item", num_item), reply =>
        {
            Items.AddItemData(item_id, num_item);
            var recipe = ConfigManager.GetConfig("hero_mr", item_id)?.GetSubJsonTree("need_item") ?? JsonTree.Empty;
            foreach (var ingredient in recipe.GetKeys())
                Items.RemoveItemData(ingredient, recipe.GetInt(ingredient) * num_item);
            Object.GetZubActivityController().ReloadSevenDayViews();
            cb?.Invoke(reply);
        });

    /// <summary>
    /// Updates a hero who has gained a military rank. The promotion uses up the worn equipment and may unlock a skill.
    /// </summary>
    public void MilitaryUpgrade(string heroIdu, int militaryLv, int sword)
    {
        if (GetHeroServerDataByID(heroIdu) is not { } hero)
            return;
        SetHeroSword(heroIdu, sword);
        var changes = new JsonTree { [PathOf(heroIdu, "military")] = null,
            [PathOf(heroIdu, "military_lv")] = militaryLv };
        if (GetUnlockSkill(heroIdu, hero.GetInt("star"), militaryLv, hero.GetInt("quality")) is { Length: > 0 } skill)
            changes[PathOf(heroIdu, "skills." + skill)] = hero.GetInt("lv");
        Store.UpdatePropertySet(changes);
    }
}
