namespace Movra.Game;

/// <summary>
/// Plays a recorded sequence of actions. Each action is carried out in its recorded logic step, on units that don't
/// fight by themselves.
/// </summary>
public partial class PlaybackRunner : XSmartBehaviour
{
    private static readonly string s_tick = PlaybackRecorder.encodeKey("tick");

    private List<JsonTree>? m_playbackSeqList;
    private JsonTree m_uidMapping = JsonTree.Empty;
    private int m_currentPlayIndex;

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;

    /// <summary>Returns the side with the id "1" or "2".</summary>
    public static SceneObject GetMaster(string id) => id == "1" ? Battle.aPlayer! : Battle.bPlayer!;

    /// <summary>Converts a list of three finite numbers to a vector. Returns null for anything else.</summary>
    public static Vector3? ListToVector(object? list) =>
        list is IEnumerable numbers and not string
        && JsonTree.Create("v", numbers).GetFloatList("v") is [var x, var y, var z] && float.IsFinite(x + y + z)
            ? new Vector3(x, y, z)
            : null;

    public void Init(JsonTree? records)
    {
        if (records is null)
            return;
        m_playbackSeqList = records.GetSubJsonTreeList("seq");
        m_currentPlayIndex = 0;
        m_uidMapping = records.GetSubJsonTree("uids", JsonTree.Empty)!;
    }

    /// <summary>Sets the uids of a side's first units to those that the recorded actions use.</summary>
    public void AssignUids(string master, List<JsonTree> units)
    {
        var created = (m_playbackSeqList ?? []).TakeWhile(static record => record.GetInt(s_tick) == 0)
            .Select(PlaybackRecorder.Decode)
            .Where(record =>
                record.GetString("record_type") == "xobject" && record.GetString("master") == master).ToList();
        foreach (var unit in units)
            if (created.Find(record => record.GetString("ps.id") == unit.GetString("id")) is { } match
                && created.Remove(match))
                unit["uid"] = match.GetString("ps.uid");
    }

    public void DoAction()
    {
        if (m_playbackSeqList is not { } records)
        {
            Log.Info("has not playback seq");
            return;
        }
        while (m_currentPlayIndex < records.Count && records[m_currentPlayIndex].GetInt(s_tick) <= Battle.tickCount)
            PlayRecord(PlaybackRecorder.Decode(records[m_currentPlayIndex++]));
    }

    /// <summary>
    /// Returns the uid of the unit with the given number in the records. Returns any other text unchanged.
    /// </summary>
    public string keyToUID(string key) => key != "" && m_uidMapping.GetString(key) is { Length: > 0 } uid ? uid : key;

    public SceneObject? GetHero(string uidKey) => Battle.GetHeroByUID(keyToUID(uidKey));

    /// <summary>Converts recorded parameters back: numbers of units become units, and lists become vectors.</summary>
    public JsonTree? PropStringToObject(JsonTree? ps)
    {
        if (ps is null)
            return null;
        var restoredParams = new JsonTree();
        foreach (var (key, value) in ps)
        {
            // Looks for the uids in "targets" directly, because GetHero would take a uid for another unit's number
            // if the two look alike.
            object? restored = key is "target" or "sender" || key.Contains("object") ? GetHero(ps.GetString(key))
                : key == "targets" ? ps.GetStringList(key).Select(Battle.GetHeroByUID).OfType<SceneObject>().ToList()
                : key.Contains("pos") || key.Contains("forward") ? ListToVector(value)
                : value;
            if (restored is not null)
                restoredParams[key] = restored;
        }
        return restoredParams;
    }
}
