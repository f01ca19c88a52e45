namespace Movra.Game;

// The same slots for heroes who are no units yet, and the formations that the device keeps.
public partial class FormationController
{
    public enum FormationType
    {
        None = 0,
        Mainline = 1,
        Arean = 2,
        WallDefense = 3,
        ArenaDefense = 4,
    }

    /// <summary>Fills a grid anew and tells each hero the slot that he got.</summary>
    /// <returns>The id in each slot; null where it is free.</returns>
    public static string?[] Layout(List<HeroInfo> heroes, FormationJsontreePos[,] cells)
    {
        SortHeros(heroes);
        Renew(cells);
        return Assign(heroes.ConvertAll(static info => info.hero), i => heroes[i].heroPos, (i, slot) =>
        {
            heroes[i].heroPos = slot;
            At(cells, slot).AddHero(heroes[i].hero);
        });
    }

    /// <summary>Fills a grid anew, first with those whom a saved formation names.</summary>
    public static string?[] Layout(List<JsonTree> heroes, FormationJsontreePos[,] cells, string[]? saved)
    {
        SortHeros(heroes);
        Renew(cells);
        var ids = new string?[Slots];
        foreach (var hero in heroes.OrderBy(hero => SavedSlot(hero) is null))
        {
            if ((SavedSlot(hero) ?? FreeSlot(hero, ids)) is not { } slot)
                continue;
            ids[slot] = hero.GetString("id");
            At(cells, slot).AddHero(hero);
        }
        return ids;

        int? SavedSlot(JsonTree hero) =>
            Array.IndexOf(saved ?? [], hero.GetString("id")) is >= 0 and < Slots and var slot ? slot : null;
    }

    public static void SortHeros(List<HeroInfo> heroes) =>
        heroes.StableSort(static (a, b) => Order(a.hero) - Order(b.hero));

    public static void SortHeros(List<JsonTree> heroes) => heroes.StableSort(static (a, b) => Order(a) - Order(b));

    public static string GetFormationSaveKey(FormationType type) =>
        $"{GlobalManager.main_actor!.GetPropController().GetString("lord.uidk")}_{type}_dupTeam";

    /// <summary>The hero id in each slot, empty for a free one; null when nothing was saved.</summary>
    public static string[]? GetCustomFormationPos(FormationType type) =>
        PreferenceStore.Current.GetString(GetFormationSaveKey(type)) is { Length: > 0 } saved ? saved.Split(',') : null;

    public static void SaveCustomFormationPos(string?[] ids, FormationType type) =>
        PreferenceStore.Current.SetString(GetFormationSaveKey(type), string.Join(',', ids));

    /// <summary>Swaps two cells of a saved formation, given as in <see cref="TeamPos"/>.</summary>
    public static void ChangeHeroPos(int cell1, int cell2, FormationType type)
    {
        var (a, b) = (TeamPos.ToList().IndexOf(cell1), TeamPos.ToList().IndexOf(cell2));
        if (a < 0 || b < 0)
            return;
        var ids = GetCustomFormationPos(type) ?? [];
        Array.Resize(ref ids, Slots);
        (ids[a], ids[b]) = (ids[b], ids[a]);
        SaveCustomFormationPos(ids, type);
    }

    /// <summary>The heroes in one cell of a screen's layout.</summary>
    public sealed class FormationJsontreePos
    {
        public List<JsonTree> heroList { get; } = [];

        public int Count => heroList.Count;

        public void AddHero(JsonTree hero) => heroList.Add(hero);

        public void Clear() => heroList.Clear();
    }
}
