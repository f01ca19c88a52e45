namespace Movra.Game;

// Sorts heroes for lists. Most of these methods also set the prototype of each hero's stored data to the hero's row in
// the table "hero".
public partial class HeroController
{
    /// <summary>Sorts heroes by their "level", the highest first.</summary>
    public static void SortHeros(List<JsonTree> heroes) =>
        heroes.Sort(static (a, b) => b.GetInt("level").CompareTo(a.GetInt("level")));

    /// <summary>Returns a number to sort heroes by. Quality counts most, then stars, military rank and level.</summary>
    public static int GetHeroSortValue(JsonTree? hero) => hero is null
        ? 0
        : hero.GetInt("quality") * 10000 + hero.GetInt("star") * 1000 + hero.GetInt("military_lv") * 100
            + hero.GetInt("lv");

    /// <summary>Returns the heroes in descending order of <see cref="GetHeroSortValue"/>.</summary>
    public static List<JsonTree> SortUnLockHeroByData(JsonTree? records) =>
        SortWithPrototypes(records?.Values.OfType<JsonTree>() ?? [],
            static (a, b) => GetHeroSortValue(b).CompareTo(GetHeroSortValue(a)));

    public List<JsonTree> SortUnLockHero() => SortWithPrototypes(this, SortHeroNormal);

    /// <summary>
    /// Compares two heroes for a list: the strongest heroes, which set the level for the magic door, come first. Within
    /// each group, the order is by level, quality, stars and power.
    /// </summary>
    public int SortHeroNormal(JsonTree a, JsonTree b)
    {
        return (GetSortValue(b), b.GetInt("sword"), NumberOf(a))
            .CompareTo((GetSortValue(a), a.GetInt("sword"), NumberOf(b)));

        long GetSortValue(JsonTree hero) =>
            Store.GetInt("hero_slot_view.hero_strong_list." + hero.GetString("id")) * 1_000_000L
            + hero.GetInt("lv") * 100 + hero.GetInt("quality") * 10 + hero.GetInt("star");
    }

    public List<JsonTree> SortUnLockHeroByLv() => SortWithPrototypes(this, CompareLevels);

    /// <param name="ids">A tree whose keys are the ids of heroes.</param>
    public List<JsonTree> SortUnLockHeroIDByLv(JsonTree? ids) =>
        SortWithPrototypes(ids?.GetKeys().Select(GetHeroServerDataByID).OfType<JsonTree>() ?? [], CompareLevels);

    private static int CompareLevels(JsonTree a, JsonTree b) =>
        (b.GetInt("lv"), NumberOf(b)).CompareTo((a.GetInt("lv"), NumberOf(a)));

    private static int NumberOf(JsonTree hero) =>
        int.TryParse(hero.GetString("id").AsSpan().TrimStart('H'), CultureInfo.InvariantCulture, out var number)
            ? number
            : 0;

    private static List<JsonTree> SortWithPrototypes(IEnumerable<JsonTree> records, Comparison<JsonTree> order)
    {
        var list = records.ToList();
        foreach (var record in list)
            record.prototype = ConfigManager.GetConfig("hero", record.GetString("id"));
        list.Sort(order);
        return list;
    }
}
