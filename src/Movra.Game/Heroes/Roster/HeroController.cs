namespace Movra.Game;

/// <summary>
/// Manages the player's heroes. <see cref="GetHeroServerDataByID"/> returns a hero's stored data. <see
/// cref="GetHeroByID"/> returns a copy with "level", the calculated attributes "n_cp" and the hero's row as its
/// prototype; changing the copy doesn't change the stored data.
/// </summary>
public partial class HeroController : XActorBehaviour, IEnumerable<JsonTree>
{
    private const string HadPath = "heroView.had";
    private const string CountChanged = "hero_count_change";
    private const int MaxStar = 5;

    private static readonly List<string> s_wallDefenderPaths = [];

    private int m_curHeroCount;

    /// <summary>The paths of the 3D figures of the heroes who defend the wall.</summary>
    public static List<string> tds => s_wallDefenderPaths;

    /// <summary>The stored data of the player's heroes, by hero id.</summary>
    public JsonTree ownHero => Store.GetSubJsonTree(HadPath) ?? new JsonTree();

    public int ownHerosCount => ownHero.Count;

    public int hero_count => ownHerosCount;

    private PropController Store => Object.GetPropController();

    private ZubItemController Items => Object.GetZubItemController();

    private MainActorController Lord => Object.GetMainActorController();

    private GuideController RedPoints => Object.GetGuideController();

    public static bool IsHeroOpen(string id) => ConfigManager.GetConfig("hero_open", id)?.GetBool("open") ?? true;

    /// <summary>Returns a copy of the row of the hero whom a soul stone belongs to, with the hero's "id".</summary>
    public static JsonTree? GetHeroCfgByStoneId(string stone_id) =>
        HeroRows().Where(hero => hero.Row.GetString("soulstone") == stone_id)
            .Select(static hero => GetHeroCfgCopy(hero.Id)).FirstOrDefault();

    /// <summary>
    /// Returns a writable copy of a hero's row with the hero's "id", for showing heroes that the player doesn't own.
    /// </summary>
    public static JsonTree GetHeroCfgCopy(string id)
    {
        var copy = new JsonTree();
        copy.Merge(GetHeroRow(id));
        copy["id"] = id;
        return copy;
    }

    /// <summary>
    /// Returns an empty tree with the hero's row as its prototype. <paramref name="ride_id"/> isn't used.
    /// </summary>
    public static JsonTree GetMasterHeroByID(JsonTree hero, string? ride_id) =>
        new() { prototype = ConfigManager.GetConfig("hero", hero.GetString("id")) };

    public static HERO_LINEUP_TYPE GetHeroLineUpType(JsonTree hero) => GetHeroLineUpType(hero.GetInt("formation_row"));

    public static HERO_LINEUP_TYPE GetHeroLineUpType(int formation_row) =>
        formation_row switch { < 3 => HERO_LINEUP_TYPE.FRONT, <= 5 => HERO_LINEUP_TYPE.MIDDLE,
        _ => HERO_LINEUP_TYPE.BACK };

    public static List<JsonTree> GetHeroListByLineUpType(List<JsonTree> heroes, HERO_LINEUP_TYPE type) =>
        heroes.FindAll(hero => GetHeroLineUpType(hero) == type);

    /// <summary>Creates the data of a new hero.</summary>
    public static JsonTree SetHeroJson(JsonTree hero)
    {
        var (id, sword) = (hero.GetString("id"), hero.GetInt("sword"));
        var skills = new JsonTree();
        foreach (var column in (ReadOnlySpan<string>)["sk5", "sk3"])
            if (GetHeroRow(id).GetString(column) is { Length: > 0 } skill)
                skills[skill] = 1;
        return JsonTree.Create(
            "id", id, "battle_on", 0, "lv", 1, "exp", 0, "star", hero.GetInt("star", 1), "max_star", MaxStar,
            "military_lv", 1, "skills", skills, "lock", "", "skill_m", new JsonTree(),
            "quality", hero.GetInt("quality", 1), "brech", 0, "sword", sword,
            "fairy_", new JsonTree(), "hero_pos", 0, "soldier_id", "S1", "soldier_lv", 1, "soldier_num", 0,
            "soldier_max_num", 0, "fsword", sword, "soul_stone", hero.GetInt("soul_stone"));
    }

    /// <summary>Returns a hero's stored data, or null if the player doesn't own the hero.</summary>
    public JsonTree? GetHeroServerDataByID(string? id) => string.IsNullOrEmpty(id) ? null : ownHero.GetSubJsonTree(id);

    /// <summary>
    /// Returns a copy of a hero's data with calculated attributes, or null if the player doesn't own the hero.
    /// </summary>
    public JsonTree? GetHeroByID(string? id) => GetHeroServerDataByID(id) is { } record ? GetHeroProp(record) : null;

    public bool IsOwnHero(string id) => ownHero.ContainsKey(id);

    public bool IsOwnHeroByUID(string id) => GetHeroServerDataByID(id) is not null;

    /// <summary>Enumerates the stored data of the player's heroes.</summary>
    public IEnumerator<JsonTree> GetEnumerator() => ownHero.Values.OfType<JsonTree>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Returns the player's heroes that match the predicate, as copies with calculated attributes.</summary>
    public List<JsonTree> GetOwnHeros(Predicate<JsonTree>? pred) =>
        pred is null ? [] : [.. this.Select(static record => GetHeroProp(record)).Where(hero => pred(hero))];

    public List<JsonTree> GetHeroByType(int type) => GetOwnHeros(hero => hero.GetInt("hero_type") == type);

    public List<JsonTree> GetHeroBySoldierType(int soldier_type) =>
        GetOwnHeros(hero => hero.GetInt("soldier_type") == soldier_type);

    /// <summary>
    /// Returns the hero whom a soul stone belongs to, with calculated attributes. Returns null if the player doesn't
    /// own the hero.
    /// </summary>
    public JsonTree? GetHeroByStoneId(string stone_id) => GetHeroByID(GetHeroCfgByStoneId(stone_id)?.GetString("id"));

    /// <summary>
    /// Returns the heroes that the player doesn't own, each with its "id" and its row as the prototype.
    /// </summary>
    public List<JsonTree> GetNoActivateHeros(Predicate<JsonTree> pred) => [.. HeroRows()
        .Where(hero => !IsOwnHero(hero.Id))
        .Select(static hero => new JsonTree { ["id"] = hero.Id, prototype = hero.Row })
        .Where(hero => pred(hero))];

    /// <summary>
    /// Returns the rows of the table "object" for all heroes that players can get and that match the predicate.
    /// </summary>
    public List<JsonTree> GetAllHeros(Predicate<JsonTree> pred) =>
        [.. (ConfigManager.GetConfig("object") ?? JsonTree.Empty)
            .Where(static row => IsHeroOpen(row.Key)).Select(static row => row.Value).OfType<JsonTree>()
            .Where(row => row.GetString("type") == "hero" && row.GetBool("main_actor") && pred(row))];

    public int GetHeroCountByQuality(int quality) => this.Count(hero => hero.GetInt("quality") == quality);

    public int GetHeroNumByLv(int lv) => this.Count(hero => hero.GetInt("lv") >= lv);

    public int GetHeroNumByStar(int star) => this.Count(hero => hero.GetInt("star") >= star);

    public int GetHeroNumByMilitary(int military) => this.Count(hero => hero.GetInt("military_lv") >= military);

    /// <summary>
    /// Returns the number of heroes that have at least one of their first four skills at the given level or above.
    /// </summary>
    public int GetHeroNumBySkill(int lv) => this.Count(hero =>
        s_skillColumns.Any(column => hero.GetInt("skills." + RowOf(hero).GetString(column)) >= lv));

    /// <summary>
    /// Adds a hero that the player has won. If the player already owns the hero, only the number of soul stones
    /// changes.
    /// </summary>
    /// <param name="hero">"id", optionally "star", "quality" and "sword", and optionally "soul_stone", the number of
    /// soul stones that the player now has.</param>
    public void AddHeroData(JsonTree hero)
    {
        var id = hero.GetString("id");
        var ownedHeroes = ownHero;
        if (!ownedHeroes.ContainsKey(id))
            ownedHeroes[id] = SetHeroJson(hero);
        if (hero.GetInt("soul_stone", -1) is var stones and not -1 && GetStoneId(id) is { Length: > 0 } stone)
            Items.SetItemData(stone, stones);
        Store.UpdatePropertySet(new JsonTree { [HadPath] = ownedHeroes });
        Object.FireEvent(CountChanged, JsonTree.Empty);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener(HadPath, this, _ => UpdateOwnHeros());
        Store.SetPropertyChangeEventListener("wall_data.formation", this, _ => UpdateTdHeros());
        UpdateOwnHeros();
        // Also updates the badges when the currencies for hero levels change, because the player may now be able to
        // afford more or fewer levels.
        foreach (var path in (ReadOnlySpan<string>)[HadPath, "user_info.score.HEP", "user_info.score.M",
            "user_info.score.H_DUST"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckHeroRed), this, _ => CheckHeroRed());
        Store.SetPropertyChangeEventListener("bagView", this, _ => CheckHeroRed());
        DelayCall(1, _ => CheckHeroRed(), "Error From HeroController.OnStart, ");
    }

    private static JsonTree GetHeroRow(string id) => ConfigManager.GetConfig("hero", id) ?? JsonTree.Empty;

    private static JsonTree RowOf(JsonTree hero) => GetHeroRow(hero.GetString("id"));

    private static string GetStoneId(string id) => GetHeroRow(id).GetString("soulstone");

    private static IEnumerable<(string Id, JsonTree Row)> HeroRows()
    {
        foreach (var (id, value) in ConfigManager.GetConfig("hero") ?? JsonTree.Empty)
            if (value is JsonTree row && row.GetString("type") == "hero")
                yield return (id, row);
    }

    private static string PathOf(string id, string field) => $"{HadPath}.{id}.{field}";

    private void UpdateOwnHeros()
    {
        var previousCount = m_curHeroCount;
        m_curHeroCount = ownHerosCount;
        if (previousCount != 0 && previousCount != m_curHeroCount)
            Object.FireEvent(CountChanged, JsonTree.Empty);
        UpdateTdHeros();
    }

    private void UpdateTdHeros()
    {
        s_wallDefenderPaths.Clear();
        foreach (var (_, id) in Store.GetSubJsonTree("wall_data.formation", JsonTree.Empty)!)
            s_wallDefenderPaths.Add(GetHeroRow(id as string ?? "").GetString("res_path"));
    }
}
