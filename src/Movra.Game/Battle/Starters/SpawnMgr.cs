namespace Movra.Game;

/// <summary>Reads waves of monsters from the table "spawn".</summary>
public sealed class SpawnMgr
{
    private const int MaxCountedWaves = 9;

    private readonly Dictionary<string, List<WaveConfig>> m_spawns = [];

    public static SpawnMgr instance { get; } = new();

    public static bool IsSpawnNotConfigOrNull(string spawnID) => GetIdsAndCounts(spawnID, 1).Count == 0;

    /// <summary>Counts the monsters of each kind in the first nine waves.</summary>
    public static Dictionary<string, int> GetSpawnMonsterIDCountList(string spawnID)
    {
        var counts = new Dictionary<string, int>();
        for (var wave = 1; wave <= MaxCountedWaves && GetIdsAndCounts(spawnID, wave).Count > 0; wave++)
            foreach (var entry in MonstersOf(spawnID, wave))
                counts[entry.id] = counts.GetValueOrDefault(entry.id) + entry.count;
        return counts;
    }

    public void Init() => m_spawns.Clear();

    public int GetWaveCount(string spawnID) => WavesOf(spawnID).Count;

    /// <summary>Returns a wave; null if there is no such wave.</summary>
    /// <param name="index">0 for the first wave.</param>
    public WaveConfig? GetSpawnList(string spawnID, int index) => WavesOf(spawnID).ElementAtOrDefault(index);

    public int GetHeroCount(string spawnID) =>
        WavesOf(spawnID).Sum(static wave => wave.hero_ids.Sum(static entry => entry.count));

    /// <summary>Returns the row of the grid in which a wave begins; -1 if there is no such wave.</summary>
    /// <param name="index">0 for the first wave.</param>
    public int GetWaveDistHeadGridZ(string spawnID, int index) =>
        GetSpawnList(spawnID, index) is { } found ? GridManager.instance.GetRefPosGZ() + found.dist : -1;

    private static List<string> GetIdsAndCounts(string spawnID, int wave) =>
    [
        .. (ConfigManager.GetConfig("spawn", spawnID)?.GetString($"wave_{wave}_heros") ?? "")
            .Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries),
    ];

    private static List<ID_Count> MonstersOf(string spawnID, int wave)
    {
        var monsters = new List<ID_Count>();
        foreach (var pair in GetIdsAndCounts(spawnID, wave).Chunk(2).Where(static pair => pair.Length == 2))
        {
            if (int.TryParse(pair[1], CultureInfo.InvariantCulture, out var count))
                monsters.Add(new ID_Count(pair[0], count));
            else
                Log.Error($"spawn {spawnID}, wave {wave}: \"{pair[1]}\" isn't a number");
        }
        return monsters;
    }

    private List<WaveConfig> WavesOf(string spawnID)
    {
        if (m_spawns.TryGetValue(spawnID, out var waves))
            return waves;
        waves = [];
        var row = ConfigManager.GetConfig("spawn", spawnID) ?? JsonTree.Empty;
        for (var wave = 1; row.GetInt($"wave_{wave}_dist") is var dist and not 0; wave++)
            waves.Add(new WaveConfig(dist, MonstersOf(spawnID, wave),
                row.GetSubJsonTree($"wave_{wave}_monster_factor")));
        return m_spawns[spawnID] = waves;
    }
}
