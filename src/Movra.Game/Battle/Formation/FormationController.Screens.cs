namespace Movra.Game;

// Formations as screens show them: assigns heroes to slots before a battle, and saves formations on this device.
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

    /// <summary>
    /// Assigns the heroes to slots, stores each hero's slot in his <c>heroPos</c> and fills the given grid with the
    /// heroes.
    /// </summary>
    /// <returns>The id of the hero in each slot; null for a free slot.</returns>
    public static string?[] Layout(List<HeroInfo> heroes, FormationJsontreePos[,] cells)
    {
        SortHeros(heroes);
        ResetCells(cells);
        return AssignSlots(heroes.ConvertAll(static info => info.hero), i => heroes[i].heroPos, (i, slot) =>
        {
            heroes[i].heroPos = slot;
            CellAt(cells, slot).AddHero(heroes[i].hero);
        });
    }

    /// <summary>
    /// Assigns the heroes to slots and fills the given grid with them. Heroes in the saved formation get their saved
    /// slots first.
    /// </summary>
    public static string?[] Layout(List<JsonTree> heroes, FormationJsontreePos[,] cells, string[]? saved)
    {
        SortHeros(heroes);
        ResetCells(cells);
        var ids = new string?[SlotCount];
        foreach (var hero in heroes.OrderBy(hero => SavedSlot(hero) is null))
        {
            if ((SavedSlot(hero) ?? FindFreeSlot(hero, ids)) is not { } slot)
                continue;
            ids[slot] = hero.GetString("id");
            CellAt(cells, slot).AddHero(hero);
        }
        return ids;

        int? SavedSlot(JsonTree hero) =>
            Array.IndexOf(saved ?? [], hero.GetString("id")) is >= 0 and < SlotCount and var slot ? slot : null;
    }

    public static void SortHeros(List<HeroInfo> heroes) =>
        heroes.StableSort(static (a, b) => SortKey(a.hero) - SortKey(b.hero));

    public static void SortHeros(List<JsonTree> heroes) => heroes.StableSort(static (a, b) => SortKey(a) - SortKey(b));

    public static string GetFormationSaveKey(FormationType type) =>
        $"{GlobalManager.main_actor!.GetPropController().GetString("lord.uidk")}_{type}_dupTeam";

    /// <summary>Returns the saved hero id of each slot (empty for a free slot), or null if nothing was saved.</summary>
    public static string[]? GetCustomFormationPos(FormationType type) =>
        PreferenceStore.Current.GetString(GetFormationSaveKey(type)) is { Length: > 0 } saved ? saved.Split(',') : null;

    public static void SaveCustomFormationPos(string?[] ids, FormationType type) =>
        PreferenceStore.Current.SetString(GetFormationSaveKey(type), string.Join(',', ids));

    /// <summary>
    /// Swaps the heroes in two cells of a saved formation. Cells are numbered as in <see cref="TeamPos"/>.
    /// </summary>
    public static void ChangeHeroPos(int cell1, int cell2, FormationType type)
    {
        var (a, b) = (TeamPos.ToList().IndexOf(cell1), TeamPos.ToList().IndexOf(cell2));
        if (a < 0 || b < 0)
            return;
        var ids = GetCustomFormationPos(type) ?? [];
        Array.Resize(ref ids, SlotCount);
        (ids[a], ids[b]) = (ids[b], ids[a]);
        SaveCustomFormationPos(ids, type);
    }

    /// <summary>The heroes in one cell of a formation that a screen shows.</summary>
    public sealed class FormationJsontreePos
    {
        public List<JsonTree> heroList { get; } = [];

        public int Count => heroList.Count;

        public void AddHero(JsonTree hero) => heroList.Add(hero);

        public void Clear() => heroList.Clear();
    }
}
