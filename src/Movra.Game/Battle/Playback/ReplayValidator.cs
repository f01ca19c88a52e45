namespace Movra.Game;

/// <summary>
/// Checks replays, because they come from other players. They may only refer to existing table rows and scenes, and
/// their size is limited.
/// </summary>
internal static class ReplayValidator
{
    public const string BrokenMessage = "s_playback_broken";

    private const int MaxUnits = 9, MaxBattleSeconds = 600, MaxRecords = 200_000, MaxNameLength = 64;
    private const int MaxReplayLength = 100_000, MaxReportedUnits = 64, MaxLevel = 1000;

    private static readonly string[] s_sideKeys = ["uid", "name", "lv", "head", "isnpc", "is_quick_use_active_skill"];

    private static readonly string[] s_unitKeys = [.. FighterData.Keys, "uid", "level"];

    /// <summary>
    /// Runs a check. Returns false if it fails or if it throws because a value has the wrong type or a hero's
    /// properties can't be calculated.
    /// </summary>
    public static bool Passes(Func<bool> check)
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
    /// Returns a copy of a side that contains only known keys, so that the replay can't select other models. Returns
    /// null if the side is invalid.
    /// </summary>
    public static JsonTree? SanitizeSide(JsonTree? data)
    {
        using var strict = JsonTree.UseStrictReading();
        if (data?.GetSubJsonTree("heros") is not { Count: > 0 and <= MaxUnits } units
            || data.GetString("name").Length > MaxNameLength
            || !HasValidLevels(data))
            return null;
        var side = CopyKeys(data, s_sideKeys);
        var copies = new JsonTree();
        // Uses the recorded order, which decides who acts first. Servers may have sorted the keys of the tree.
        foreach (var key in data.GetStringList("heros_sort").Union(units.GetKeys()))
            if (!units.TryGetValue(key, out var unit) || (copies[key] = SanitizeUnit(unit as JsonTree)) is null)
                return null;
        side["heros"] = copies;
        return side;
    }

    public static JsonTree? SanitizeUnit(JsonTree? unit)
    {
        using var strict = JsonTree.UseStrictReading();
        return unit?.GetString("id") is { Length: > 0 } id && HasValidLevels(unit)
            && (ConfigManager.GetConfig("hero", id) is null
                ? ConfigManager.GetConfig("monster", id) != null
                : HasValidProperties(unit))
            // Creates the summary that the recorder needs at the end of the battle, so that invalid data throws now and
            // not then.
            && PlaybackRecorder.CreateHeroSummary(unit) is not null
                ? CopyKeys(unit, s_unitKeys)
                : null;
    }

    /// <summary>Whether a replay has valid player inputs, a known scene, and a limited size and duration.</summary>
    public static bool IsValid(JsonTree replay)
    {
        var speeds = replay.GetSubJsonTree("user_input.battle_scale", JsonTree.Empty)!;
        var autoSkillSettings = replay.GetSubJsonTree("user_input.auto_use_skill", JsonTree.Empty)!;
        var skillCasts = replay.GetSubJsonTree("user_input.use_skill", JsonTree.Empty)!;
        return autoSkillSettings.Values.All(static on => on is bool)
            && skillCasts.GetKeys().TrueForAll(step => skillCasts.GetStringList(step).Count > 0)
            && IsScene(replay.GetString("scene")) && replay.GetInt("t") is > 0 and <= MaxBattleSeconds
            && replay.ToString().Length <= MaxReplayLength && IsValidStatistics(replay.GetSubJsonTree("combatStat"))
            && speeds.GetKeys()
                .TrueForAll(step => speeds.GetFloat(step) is var speed && speed >= 1
                    && speed <= GameValue.Time_Scale_3);
    }

    /// <summary>
    /// Returns the id of the side that wins a recorded sequence: "1" or "2". Returns null if the sequence has no
    /// result, is too long or takes place in an unknown scene.
    /// </summary>
    public static string? GetWinnerIfValid(JsonTree sequence) =>
        IsScene(sequence.GetString("scene")) && IsValidStatistics(sequence.GetSubJsonTree("stat"))
        && sequence.GetSubJsonTreeList("seq") is { Count: <= MaxRecords } records
            ? records.FindLast(static record => record.GetString(PlaybackRecorder.encodeKey("record_type")) == "result")
                ?.GetString(PlaybackRecorder.encodeKey("winner"))
            : null;

    /// <summary>
    /// Removes texts from an effect's parameters if they would override the effect's row or aren't plain names. Returns
    /// null for an unknown effect.
    /// </summary>
    public static JsonTree? SanitizeEffect(JsonTree? ps)
    {
        if (ps is null || ConfigManager.GetConfig("fx", ps.GetString("fx_id")) is not { } row)
            return null;
        foreach (var key in ps.GetKeys()
            .Where(key => ps[key] is string text && (row.ContainsKey(key) || !IsName(text)) && key != "fx_id"))
            ps.Remove(key);
        return ps;
    }

    /// <summary>Whether a text is a plain name, which can't be a path.</summary>
    public static bool IsName(string text) =>
        text.Length <= MaxNameLength && text.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-');

    /// <summary>
    /// Whether all levels are in the normal range. Growth is added up level by level, so a huge level would block the
    /// program for hours.
    /// </summary>
    private static bool HasValidLevels(JsonTree tree, bool isOfSkills = false) => tree.All(entry =>
        isOfSkills || entry.Key is "lv" or "level" or "military_lv" or "star" or "hero_pos"
            ? tree.GetInt(entry.Key) is >= -1 and <= MaxLevel
            : entry.Value is not JsonTree branch || HasValidLevels(branch, entry.Key == "skills"));

    private static bool HasValidProperties(JsonTree hero) =>
        HeroController.GetHeroProp(CopyKeys(hero, s_unitKeys)).ContainsKey("n_cp");

    /// <summary>
    /// Whether the statistics are small enough. A screen creates a row of widgets for each unit in them.
    /// </summary>
    private static bool IsValidStatistics(JsonTree? stat) =>
        (stat?.GetSubJsonTree("1.hero")?.Count ?? 0) + (stat?.GetSubJsonTree("2.hero")?.Count ?? 0) <= MaxReportedUnits;

    private static bool IsScene(string name) => name == ArenaBattleMgr.Scene
        || ConfigManager.GetConfig("barrier")?.Values.OfType<JsonTree>()
            .Any(level => level.GetString("map") == name) == true;

    private static JsonTree CopyKeys(JsonTree tree, string[] keys)
    {
        var picked = new JsonTree();
        foreach (var key in keys)
            if (tree.TryGetValue(key, out var value) && value is not null)
                picked[key] = value;
        return picked;
    }
}
