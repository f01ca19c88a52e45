namespace Movra.Game;

// Military ranks, and the items that are made by recipe.
public partial class HeroController
{
    /// <summary>The place of a hero's medal, which is one of the bag's items and no piece of equipment.</summary>
    public const int MedalSlot = EquipSlots + 1;

    /// <summary>The least first.</summary>
    public static IReadOnlyList<string> Medals => ConfigManager.GetConfig("hero_military", "H1")?.GetKeys() ?? [];

    public static int MAX_MILITARY_LV => ConfigManager.GetConfig("hero_military_quality")?.Count ?? 0;

    public static bool MayWearMedal(JsonTree? hero, string medal) =>
        hero?.GetInt("lv") >= ConfigManager.GetConfig("item", medal)?.GetInt("need_herolv");

    /// <summary>The greatest medal in the bag that a hero may wear, if it is greater than his own; else null.</summary>
    public string? BetterMedal(JsonTree hero)
    {
        var own = GetHeroEquip(hero, MedalSlot)?.GetString("id");
        return Medals.LastOrDefault(medal =>
            medal == own || (Items.GetItemCount(medal) > 0 && MayWearMedal(hero, medal))) is { } best
            && best != own ? best : null;
    }

    /// <summary>How many pieces a hero wears, his medal among them.</summary>
    public static int EquipMilitaryNum(JsonTree? hero) =>
        Enumerable.Range(1, MedalSlot).Count(slot => GetHeroEquip(hero, slot) is not null);

    public int HeroEquipMilitaryNum() => this.Sum(EquipMilitaryNum);

    /// <summary>Whether the bag holds anything that a computed hero could wear.</summary>
    public bool CanInlayAtOnce(JsonTree hero) =>
        Enumerable.Range(1, EquipSlots).Any(slot => Items.GetHeroPosCanOnEquipList(hero, slot, false).Count > 0);

    public void MilitaryCombine(string item_id, int num_item, UIEventCallback? cb) =>
        Request("militaryCombine", JsonTree.Create("item_id", item_id, "num_item", num_item), reply =>
        {
            Items.AddItemData(item_id, num_item);
            var recipe = ConfigManager.GetConfig("hero_mr", item_id)?.GetSubJsonTree("need_item") ?? JsonTree.Empty;
            foreach (var ingredient in recipe.GetKeys())
                Items.RemoveItemData(ingredient, recipe.GetInt(ingredient) * num_item);
            Object.GetZubActivityController().RenewSevenDayViews();
            cb?.Invoke(reply);
        });

    /// <summary>A hero has risen in rank, which uses up what he wore and may teach him a skill.</summary>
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
