namespace Movra.Game;

/// <summary>Holds the chapters and levels of the campaign and the player's progress in them.</summary>
public partial class MainlineController : XActorBehaviour
{
    public const string FirstLevel = "BR1_1";
    public const string SweepTicket = "BS1";
    public const int MainLine = 1;

    private string m_barrierPassRecently = "";

    /// <summary>
    /// Factors for the monsters' strength that replace those of each level, unless this tree is empty. A designer sets
    /// them for tests.
    /// </summary>
    public JsonTree levelDebugWaveFactor { get; } = new();

    /// <summary>The last team used, as positions by hero id.</summary>
    public JsonTree teamCacheForGuaji { get; private set; } = new();

    /// <summary>The player's current chapter according to the server.</summary>
    [NotInTemplate]
    public string s_cur_chapter { get; set; } = "";

    public JsonTree? m_mainlineProp => Store.GetSubJsonTree("dungeonView");

    public static JsonTree Rules => ConfigManager.Table("kelda_rule");

    private PropController Store => Object.GetPropController();

    /// <summary>Returns the table row of a normal or elite level.</summary>
    public static JsonTree? GetLevelCfg(string levelID) =>
        ConfigManager.GetConfig("barrier", levelID) ?? ConfigManager.GetConfig("barrier_elite", levelID);

    public static JsonTree GetRewardRow(string levelID) =>
        ConfigManager.GetConfig("barrier_reward", levelID) ?? JsonTree.Empty;

    /// <summary>Returns the rewards for each win of a level.</summary>
    public static List<ID_Count> GetDrops(string levelID) =>
    [
        .. GetRewardRow(levelID).GetSubJsonTree("reward", JsonTree.Empty)!.Values.OfType<JsonTree>()
            .Select(static drop => new ID_Count(drop.GetString("item"), drop.GetInt("num"))),
    ];

    /// <summary>
    /// Returns a level's number as shown to players, such as "2-4" for the fourth level of chapter 2.
    /// </summary>
    public static string GetDisplayNumber(JsonTree level) =>
        $"{string.Concat(level.GetString("chapter").Where(char.IsAsciiDigit))}-{level.GetInt("section")}";

    public static int GetLevelSort(JsonTree? levelCfg) => levelCfg?.GetInt("sort") ?? -1;

    public static string GetChapterType(string chapterID) =>
        chapterID is ['C', 'P', 'E', ..] or ['B', 'R', 'E', ..] ? "elite" : "normal";

    /// <summary>Always 0, because only levels have stars.</summary>
    public static int GetChapterStar(string chapterID) => 0;

    public static List<string> GetLevelIDs(string chapterID) =>
        [.. FindRowIds("barrier", row => row.GetString("chapter") == chapterID)];

    public static string GetBarrierIdBySort(int sort) =>
        FindRowIds("barrier", row => row.GetInt("sort") == sort).FirstOrDefault("");

    /// <summary>Returns the chapters of the given type.</summary>
    public static JsonTree JudgeMode(int type)
    {
        var chapters = new JsonTree();
        foreach (var id in FindRowIds("barrier_chapter", row => row.GetInt("type") == type))
            chapters[id] = ConfigManager.GetConfig("barrier_chapter", id);
        return chapters;
    }

    /// <summary>Returns the monsters of a level for screens that show them before the fight.</summary>
    public static List<JsonTree> GetMainlineMonsterData(string barrierID)
    {
        var level = GetLevelCfg(barrierID) ?? JsonTree.Empty;
        var wave = SpawnMgr.instance.GetSpawnList(level.GetString("spawn_id"), 0);
        return [.. (wave?.hero_ids
            ?? []).SelectMany(kind => Enumerable.Range(0, kind.count).Select(_ => CreateMonster(kind.id)))];

        JsonTree CreateMonster(string id)
        {
            var monster = JsonTree.Create(
                "level", level.GetInt("level"), "id", id, "wave_monster_factor", wave!.monster_factor,
                "level_show", level.GetInt("level_show"));
            monster.prototype = ConfigManager.GetConfig("monster", id);
            ObjectBuilder.instance.CalMonsterProp(monster);
            monster.SetInt("sword", HeroController.GetHeroSword(monster));
            return monster;
        }
    }

    /// <summary>Returns the farthest level that the player has won, or an empty string before the first win.</summary>
    public string GetCurrentLevel() => Store.GetString("dungeonView.dungeon");

    public int GetCurLevelSort() => SortOf(GetCurrentLevel());

    public int GetLastLevelSort() => SortOf(GetLatestLevel());

    /// <summary>
    /// Returns the level to fight next. When all levels of a chapter are won, this stays the last of them until the
    /// player goes to the next chapter.
    /// </summary>
    public string GetLatestLevel()
    {
        var current = GetCurrentLevel();
        if (GetLatestChapter() is not { } chapter)
            return LogAndUseFirst("msg");
        if (s_cur_chapter != "" && s_cur_chapter != chapter.GetString("id"))
            return current;
        return current == "" ? FirstLevel : GetLevelCfg(current)?.GetString("next_id") ?? LogAndUseFirst("curCfg");

        string LogAndUseFirst(string missingValue)
        {
            Log.Error($"{missingValue} == null, curLevelID =\"{current}\"");
            return FirstLevel;
        }
    }

    /// <summary>
    /// Returns the "id" and the table row ("chapter") of the first chapter with levels that the player hasn't won yet,
    /// or null if there is none.
    /// </summary>
    public JsonTree? GetLatestChapter() => JudgeMode(MainLine).GetKeys().Find(id => !IsChapterAllPass(id)) is { } open
        ? JsonTree.Create("chapter", ConfigManager.GetConfig("barrier_chapter", open), "id", open)
        : null;

    public bool IsPassLevel(string levelID) => SortOf(levelID) is var sort and >= 0 && GetCurLevelSort() >= sort;

    public bool IsChapterAllPass(string chapterID) => GetLevelIDs(chapterID) is [.., var last] && IsPassLevel(last);

    public bool IsLevelActive(string levelID) => IsLevelActive(GetLevelCfg(levelID));

    /// <summary>Whether the player hasn't passed a later level yet and his lord has the required level.</summary>
    public bool IsLevelActive(JsonTree? levelCfg) =>
        levelCfg is not null && GetLevelSort(levelCfg) >= GetCurLevelSort()
            && Store.GetInt("lord.lv") >= levelCfg.GetInt("lord_lv");

    public bool IsBarrierPassRecently(string barrierID) => barrierID != "" && barrierID == m_barrierPassRecently;

    public void ClearBarrierPassRecently() => m_barrierPassRecently = "";

    public int GetPlayerResigterTime() => Store.GetInt("reg_time");

    public bool isFirstLogin() => Store.GetInt("isFirstLogin") == 1;

    /// <summary>
    /// Records a win. If the level is an earlier one or an elite level, the player's progress stays as it is.
    /// </summary>
    public void SetLevelPassData(string levelID)
    {
        const int SevenDayTaskType = 36;
        if (SortOf(levelID) > GetCurLevelSort())
            UpdateProgress("dungeon", levelID);
        FunnelManager.PassBarrier(levelID);
        Object.FindZubActivityController()?.UpdateSevenDayTaskProgress(SevenDayTaskType, 1, false);
    }

    public void SetDungeonRewardData(string chapterID, int star) =>
        UpdateProgress($"box.{(GetChapterType(chapterID) == "elite" ? "el_" : "no_")}.{chapterID}.{star}", 1);

    public void SetDungeonRewardBossData(string id) => UpdateProgress("boss_reward." + id, 2);

    protected override void OnStart()
    {
        base.OnStart();
        s_cur_chapter = Store.GetString("dungeonView.chapter");
    }

    private static IEnumerable<string> FindRowIds(string table, Predicate<JsonTree> predicate) =>
        ConfigManager.Table(table).Where(row => row.Value is JsonTree tree && predicate(tree))
            .Select(static row => row.Key);

    private static int SortOf(string levelID) =>
        levelID == "" ? -1 : GetLevelSort(ConfigManager.GetConfig("barrier", levelID));

    private void UpdateProgress(string path, object value) =>
        Store.UpdatePropertySet(new JsonTree { ["dungeonView." + path] = value });
}
