namespace Movra.Game;

/// <summary>
/// Keeps two records of a battle: the replay, from which the battle can be simulated again, and the sequence of all
/// visible actions.
/// </summary>
public partial class PlaybackRecorder : XSmartBehaviour
{
    /// <summary>
    /// The keys that are shortened in records: each is stored as its position in this list, counted from 1.
    /// </summary>
    private static readonly string[] s_keys =
    [
        "uid", "animation", "restart", "ps", "record_type", "tick", "value", "rage", "heal", "dmg", "fx", "del_fx",
        "flow_tip_id", "flow_tip_buf", "flow_tip_obj", "text", "template", "color", "font_size", "pos", "keep_time",
        "angle", "hitfly", "hitback", "bounce", "height", "floating_time", "points", "circle_move", "frozen", "hidden",
        "cancel_hidden", "set_pos", "charge", "stop_charge", "update_charge", "target", "target_uid", "dist", "speed",
        "move_to_front_line", "move_to_pos", "stop_move", "change_speed", "teleport", "death", "create_corpse",
        "destroy_corpse", "id", "level", "quality", "sub_quality", "skill",
        "xobject", "master", "state", "camera", "scale", "s_uid", "cancel_scale", "forward", "result", "winner",
        "line_move", "prefix_text", "delay", "is_reborn", "set_material", "restore_material", "material_name",
        "is_add_material", "total_hp",
    ];

    private static readonly Dictionary<string, string> encodeKeys =
        s_keys.Index().ToDictionary(static key => key.Item,
            static key => (key.Index + 1).ToString(CultureInfo.InvariantCulture));

    private static readonly Dictionary<string, string> decodeKeys = encodeKeys.ToDictionary(static key => key.Value,
        static key => key.Key);

    private readonly Dictionary<string, string> m_uidToKey = [];
    private List<JsonTree> m_recordSeqList = [];
    private JsonTree m_playerData = new();
    private JsonTree m_keyToUid = new();

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;

    private static bool IsRecording => GlobalManager.instance.currentBattleState is { isNeedRecord: true };

    public static string encodeKey(string key) => encodeKeys.GetValueOrDefault(key, "");

    public static JsonTree Encode(JsonTree record) => Translate(record, encodeKeys);

    public static JsonTree Decode(JsonTree record) => Translate(record, decodeKeys);

    /// <summary>Returns the id of a side in records: "1" or "2".</summary>
    public static string GetMasterID(SceneObject? side) => side == Battle.aPlayer ? "1" : "2";

    public static List<float> VectorToList(Vector3 v) =>
        [XUtil.RoundToN(v.X, 3), XUtil.RoundToN(v.Y, 3), XUtil.RoundToN(v.Z, 3)];

    public static List<List<float>> VectorsToList(IEnumerable<Vector3> points) => [.. points.Select(VectorToList)];

    public static List<string> GetHeroListUID(IEnumerable units) =>
        [.. units.OfType<SceneObject>().Where(static unit => unit != null).Select(UidOf)];

    /// <summary>Returns the data of a hero's equipment that a replay needs.</summary>
    public static JsonTree? GetMilitaryData(JsonTree? military) =>
        military is null ? null : Summarize(military, static piece =>
            JsonTree.Create(
                "id", piece.GetString("id"), "unid", piece.GetString("unid"), "exp", piece.GetInt("exp"),
                "lv", piece.GetInt("lv"), "military_lv", piece.GetInt("military_lv"),
                "quality", piece.GetInt("quality")));

    /// <summary>Returns the data from which a hero can be created again.</summary>
    public static JsonTree CreateHeroSummary(JsonTree hero)
    {
        var fighter = FighterData.FromRecord(hero);
        fighter["military"] = GetMilitaryData(hero.GetSubJsonTree("military"));
        return fighter;
    }

    /// <summary>Starts new records. Records that were already returned to callers don't change.</summary>
    public void Clear()
    {
        m_uidToKey.Clear();
        m_recordSeqList = [];
        m_playerData = new JsonTree();
        m_keyToUid = new JsonTree();
    }

    public JsonTree GetPlayerData() => m_playerData;

    /// <summary>Records a side. Reduces the data of its heroes to what is needed to create them again.</summary>
    public void RecordPlayerData(SceneObject side)
    {
        var data = side.GetPropController().m_jsonTree;
        var heroes = data.GetSubJsonTree("heros", JsonTree.Empty)!;
        data.SetSubJsonTree("heros", Summarize(heroes, CreateHeroSummary));
        data.SetStringList("heros_sort", heroes.GetKeys());
        m_playerData[GetMasterID(side)] = data;
    }

    /// <summary>Returns the replay, from which the battle can be simulated again.</summary>
    public JsonTree GetPlaybackBattleData()
    {
        var context = Battle.context!;
        return JsonTree.Create(
            "user_input", BattleMgr.instance.battleUserInputMgr.userInput, "seed", context.randomSeed,
            "a_formation", string.Join(',', context.saveFormation ?? []), "playerdata", m_playerData,
            "t", context.maxBattleTime, "scene", context.sceneName, "ver", BattleCodeVersionNo.core_version_string,
            "c_ver", VersionNo.core_version_string, "is_mb", 1);
    }

    /// <summary>
    /// Returns the sequence of visible actions. It continues to grow until the player leaves the battle.
    /// </summary>
    public JsonTree GetSeqList()
    {
        var sequence = JsonTree.Create(
            "seq", m_recordSeqList, "uids", m_keyToUid, "stat", CombatStatMgr.instance.GetCombatStat(),
            "scene", GlobalManager.instance.currentScene.GetString("scene_name"), "t", Battle.maxBattleTime,
            "seed", Battle.context!.randomSeed);
        foreach (var (side, data) in m_playerData)
            sequence[side] = data;
        return sequence;
    }

    /// <summary>Returns all recorded actions as one text.</summary>
    public string GetStr() => string.Concat(m_recordSeqList);

    /// <summary>
    /// Returns the number that stands for a unit in the records. Units are numbered in order of their first appearance.
    /// </summary>
    public string UIDToKey(string uid)
    {
        if (m_uidToKey.TryGetValue(uid, out var key))
            return key;
        key = (m_uidToKey.Count + 1).ToString(CultureInfo.InvariantCulture);
        m_keyToUid[key] = uid;
        return m_uidToKey[uid] = key;
    }

    /// <summary>
    /// Returns the number that stands for a unit in the records, or an empty string if there is no unit.
    /// </summary>
    public string GetHeroUID(SceneObject? unit) => unit == null || UidOf(unit) == "" ? "" : UIDToKey(UidOf(unit));

    /// <summary>
    /// Converts parameters to values that can be stored: units to numbers (in "targets": to uids) and vectors to lists.
    /// Leaves out callbacks and "userdata".
    /// </summary>
    public JsonTree? PropObjectToString(JsonTree? ps)
    {
        if (ps is null)
            return null;
        var storable = new JsonTree(ps.Count);
        foreach (var (key, value) in ps)
            if (value is not (null or Delegate) && key is not ("on_hit" or "userdata"))
                storable[key] = value switch
                {
                    SceneObject unit => GetHeroUID(unit),
                    IEnumerable units when key == "targets" => GetHeroListUID(units),
                    Vector3 v => new List<float> { v.X, v.Y, v.Z },
                    _ => value,
                };
        return storable;
    }

    private static string UidOf(SceneObject unit) => unit.FindPropController()?.GetString("uid") ?? "";

    private static JsonTree Translate(JsonTree record, Dictionary<string, string> keys)
    {
        var translated = new JsonTree(record.Count);
        foreach (var (key, value) in record)
            translated[keys.GetValueOrDefault(key, key)] = value;
        return translated;
    }

    private static JsonTree Summarize(JsonTree entries, Func<JsonTree, JsonTree> summary)
    {
        var summaries = new JsonTree();
        foreach (var (key, value) in entries)
            if (value is JsonTree entry)
                summaries[key] = summary(entry);
        return summaries;
    }

    /// <param name="fields">Keys and values in turn. Keys whose value is null are left out.</param>
    private void RecordAction(string recordType, params ReadOnlySpan<object?> fields)
    {
        const int ResultDelay = 15;
        if (!IsRecording)
            return;
        var record = new JsonTree(fields.Length / 2 + 2);
        for (var i = 0; i < fields.Length; i += 2)
            if (fields[i] is string key && fields[i + 1] is { } value)
                record[encodeKeys.GetValueOrDefault(key, key)] = value switch
                {
                    SceneObject unit => GetHeroUID(unit),
                    Vector3 v => VectorToList(v),
                    JsonTree ps when key == "ps" => PropObjectToString(ps),
                    _ => value,
                };
        record[encodeKeys["record_type"]] = recordType;
        record[encodeKeys["tick"]] = BoxedValues.Box(Battle.tickCount + (recordType == "result" ? ResultDelay : 0));
        m_recordSeqList.Add(record);
    }
}
