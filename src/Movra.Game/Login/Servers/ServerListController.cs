namespace Movra.Game;

/// <summary>
/// Stores the list of kingdoms, and reports which have merged, are at war or belong to an ancient realm.
/// </summary>
public class ServerListController : XActorBehaviour
{
    private const string StorePath = "serverInfo";

    private JsonTree? ServerInfo => Object.FindPropController()?.GetSubJsonTree(StorePath);

    /// <summary>Whether the server has sent the list of kingdoms.</summary>
    public bool IsLoaded => ServerInfo is not null;

    /// <summary>Fetches the list of kingdoms from the server and stores it.</summary>
    public void GetServerListView(UIEventCallback cb) =>
        GlobalManager.requestMgr.Request("UserAction.serverInfo", new JsonTree(), (_, _, _, reply) =>
        {
            if (this == null)
                return;
            Object.GetPropController().UpdatePropertySet(new JsonTree { [StorePath] = reply });
            cb(reply);
        });

    /// <summary>Whether a kingdom has the same kind of map, old or new, as the current one.</summary>
    public bool ContrastServer(int kingdomId) =>
        FindServer(kingdomId) is { } server && server.GetBool("new_map") == GlobalManager.IS_NEW_MAP;

    /// <summary>Whether a kingdom has been merged into another.</summary>
    public bool BeMerged(int kingdomId) => FindServer(kingdomId) is { } server && server.GetInt("earth_hide") != 0;

    /// <summary>
    /// Returns a tree with the kingdoms of each ancient realm, and the number of each kingdom's area there.
    /// </summary>
    public JsonTree GetAncientWarList()
    {
        var realms = new JsonTree();
        foreach (var realm in GetList("ancient_list"))
            realms[realm.GetString("kid")] = new JsonTree();
        foreach (var server in GetList("server"))
        {
            if (server.GetInt("ancient_kid") <= 0
                || realms.GetSubJsonTree(server.GetString("ancient_kid")) is not { } realm)
                continue;
            var (kingdomId, mergedInto) = (server.GetInt("kid"), server.GetInt("combine_k"));
            realm[(mergedInto != 0 && mergedInto != kingdomId ? mergedInto : kingdomId)
                .ToString(CultureInfo.InvariantCulture)] = server.GetInt("ancient_area");
        }
        return realms;
    }

    public JsonTree? GetAncientWarInfo(int ancient_id) =>
        ancient_id == 0 ? null : GetList("ancient_list").Find(realm => realm.GetInt("kid") == ancient_id);

    /// <summary>
    /// Returns 1 if the kingdom is an ancient realm, 2 if it is fighting in one now, 3 if it will fight in one later,
    /// else 0.
    /// </summary>
    public int IsAncientWarServer(int kingdomId)
    {
        if (GetAncientWarInfo(kingdomId) != null)
            return 1;
        if (FindServer(kingdomId) is not { } server || GetAncientWarInfo(server.GetInt("ancient_kid")) is not { } realm)
            return 0;
        var now = TimeMgr.instance.GetTimeStamp();
        var start = realm.GetInt("start_time");
        return now < start ? 3 : now > start && now < realm.GetInt("end_time") ? 2 : 0;
    }

    /// <summary>Returns the map id of a kingdom; 1 if the kingdom isn't listed.</summary>
    public int GetKingdomMapId(int kingdomId) =>
        kingdomId > 0 && FindServer(kingdomId) is { } server ? server.GetInt("map_id", 1) : 1;

    /// <summary>Whether a kingdom is at war with others now.</summary>
    public bool CheckIsCrossWarTime(int kingdomId)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        return FindServer(kingdomId) is { } server && server.GetInt("crossWarSTime") <= now
            && now <= server.GetInt("crossWarETime");
    }

    private JsonTree? FindServer(int kingdomId) => GetList("server").Find(server => server.GetInt("kid") == kingdomId);

    private List<JsonTree> GetList(string key) => ServerInfo?.GetSubJsonTreeList(key) ?? [];
}
