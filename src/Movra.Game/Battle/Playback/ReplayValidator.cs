namespace Movra.Game;

/// <summary>Records come from other players: they may name only what the tables have, and only so much of it.</summary>
internal static class ReplayValidator
{
    public const string Broken = "s_playback_broken";

    private const int MaxUnits = 9, MaxBattleSeconds = 600, MaxRecords = 200_000, MaxNameLength = 64;
    private const int MaxReplayLength = 100_000, MaxReportedUnits = 64, MaxLevel = 1000;

    private static readonly string[] s_sideKeys = ["uid", "name", "lv", "head", "isnpc", "is_quick_use_active_skill"];

    private static readonly string[] s_unitKeys = [.. Fighter.Traits, "uid", "level"];

    /// <summary>
    /// Whether a check passes. Trees throw at a value of the wrong kind, and so does a hero who can't be computed.
    /// </summary>
    public static bool Holds(Func<bool> check)
    {
        try
        {
            return check();
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException or ArgumentException)
        {
            Log.Warning("broken replay: " + e.Message);
            return false;
        }
    }

    /// <summary>
    /// A copy of a side with nothing that could lead to another model; null when it can't be fielded.
    /// </summary>
    public static JsonTree? SanitizeSide(JsonTree? data)
    {
        using var strict = JsonTree.ReadStrictly();
        if (data?.GetSubJsonTree("heros") is not { Count: > 0 and <= MaxUnits } units
            || data.GetString("name").Length > MaxNameLength
            || !HasUsualLevels(data))
            return null;
        var side = Pick(data, s_sideKeys);
        var copies = new JsonTree();
        // Servers may sort the keys of a tree, and the order decides who acts first.
        foreach (var key in data.GetStringList("heros_sort").Union(units.GetKeys()))
            if (!units.TryGetValue(key, out var unit) || (copies[key] = SanitizeUnit(unit as JsonTree)) is null)
                return null;
        side["heros"] = copies;
        return side;
    }

    public static JsonTree? SanitizeUnit(JsonTree? unit)
    {
        using var strict = JsonTree.ReadStrictly();
        return unit?.GetString("id") is { Length: > 0 } id && HasUsualLevels(unit)
            && (ConfigManager.GetConfig("hero", id) is null
                ? ConfigManager.GetConfig("monster", id) != null
                : CanBeBuilt(unit))
            // Throws here rather than at the end of the fight.
            && PlaybackRecorder.SummaryOf(unit) is not null
                ? Pick(unit, s_unitKeys)
                : null;
    }

    /// <summary>Whether a replay is of a usual size, plays in a known scene, and comes to an end.</summary>
    public static bool IsValid(JsonTree replay)
    {
        var speeds = replay.GetSubJsonTree("user_input.battle_scale", JsonTree.Empty)!;
        var switches = replay.GetSubJsonTree("user_input.auto_use_skill", JsonTree.Empty)!;
        var casts = replay.GetSubJsonTree("user_input.use_skill", JsonTree.Empty)!;
        return switches.Values.All(static on => on is bool)
            && casts.GetKeys().TrueForAll(step => casts.GetStringList(step).Count > 0)
            && IsScene(replay.GetString("scene")) && replay.GetInt("t") is > 0 and <= MaxBattleSeconds
            && replay.ToString().Length <= MaxReplayLength && IsReport(replay.GetSubJsonTree("combatStat"))
            && speeds.GetKeys()
                .TrueForAll(step => speeds.GetFloat(step) is var speed && speed >= 1
                    && speed <= GameValue.Time_Scale_3);
    }

    /// <summary>The side that wins a sequence; null for one that is cut off, too long or in an unknown scene.</summary>
    public static string? WinnerOf(JsonTree sequence) =>
        IsScene(sequence.GetString("scene")) && IsReport(sequence.GetSubJsonTree("stat"))
        && sequence.GetSubJsonTreeList("seq") is { Count: <= MaxRecords } records
            ? records.FindLast(static record => record.GetString(PlaybackRecorder.encodeKey("record_type")) == "result")
                ?.GetString(PlaybackRecorder.encodeKey("winner"))
            : null;

    /// <summary>The parameters of an effect without those that its row decides; null for an unknown effect.</summary>
    public static JsonTree? SanitizeEffect(JsonTree? ps)
    {
        if (ps is null || ConfigManager.GetConfig("fx", ps.GetString("fx_id")) is not { } row)
            return null;
        foreach (var key in ps.GetKeys()
            .Where(key => ps[key] is string text && (row.ContainsKey(key) || !IsName(text)) && key != "fx_id"))
            ps.Remove(key);
        return ps;
    }

    /// <summary>A plain name, which can't be a path.</summary>
    public static bool IsName(string text) =>
        text.Length <= MaxNameLength && text.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-');

    /// <summary>Growth is added up level by level: a huge one would keep the program busy for hours.</summary>
    private static bool HasUsualLevels(JsonTree tree, bool isOfSkills = false) => tree.All(entry =>
        isOfSkills || entry.Key is "lv" or "level" or "military_lv" or "star" or "hero_pos"
            ? tree.GetInt(entry.Key) is >= -1 and <= MaxLevel
            : entry.Value is not JsonTree branch || HasUsualLevels(branch, entry.Key == "skills"));

    private static bool CanBeBuilt(JsonTree hero) =>
        HeroController.GetHeroProp(Pick(hero, s_unitKeys)).ContainsKey("n_cp");

    /// <summary>Each unit that the statistics name becomes a row of widgets.</summary>
    private static bool IsReport(JsonTree? stat) =>
        (stat?.GetSubJsonTree("1.hero")?.Count ?? 0) + (stat?.GetSubJsonTree("2.hero")?.Count ?? 0) <= MaxReportedUnits;

    private static bool IsScene(string name) => name == ArenaBattleMgr.Scene
        || ConfigManager.GetConfig("barrier")?.Values.OfType<JsonTree>()
            .Any(level => level.GetString("map") == name) == true;

    private static JsonTree Pick(JsonTree tree, string[] keys)
    {
        var picked = new JsonTree();
        foreach (var key in keys)
            if (tree.TryGetValue(key, out var value) && value is not null)
                picked[key] = value;
        return picked;
    }
}
