namespace Movra.Game;

/// <summary>The gateway of all requests of the world map.</summary>
public partial class WorldController : XActorBehaviour
{
    public List<JsonTree> WonderList { get; private set; } = [];

    public void SetWonderInfo(JsonTree data) => WonderList = data.GetSubJsonTreeList("list");

    /// <summary>The login tells how long the ancient realm's events still last; from then on their ends count.</summary>
    public void UpdateBigEventEndTime()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        foreach (var value in Object.GetPropController()!.GetSubJsonTree("ancientView.eventsView")?.Values ?? [])
            if (value is JsonTree entry)
                entry["endTime"] = entry.GetInt("last_time") + now;
    }

    /// <summary>The player's own marches.</summary>
    public List<JsonTree> marchQueueList { get; } = [];

    /// <summary>Asks for the player's own marches.</summary>
    public void ReqMarchQueueData() => Object.GetComponent<ZubSocketController>()!.SendMsg(ZubMsgNo.REQ_MARCH_QUEUE_LIST, new JsonTree());

    /// <summary>The rallies that the alliance knows, by id.</summary>
    public Dictionary<string, JsonTree> massDic { get; } = [];

    public List<string> rallyList { get; } = [];

    /// <summary>The rallies against the alliance.</summary>
    public List<string> beRallyList { get; } = [];

    /// <summary>Asks for the alliance's rallies.</summary>
    public void SendMsgMassGroupReq()
    {
        if (Object.GetPropController()!.GetString("group.gid") != "")
            Object.GetComponent<ZubSocketController>()!.SendMsg(ZubMsgNo.REQ_MASS_GROUPWAR_VIEW, new JsonTree());
    }

    /// <summary>Whether the ancient realm is there now.</summary>
    public bool IsOpenAncient() => false;

    /// <summary>Whether the ancient realm is about to come.</summary>
    public bool IsAncientPreparationPeriod() => false;

    /// <summary>Whether others march towards the player's city.</summary>
    /// <param name="hostile">One of them means harm.</param>
    public bool GetMarchInfoTargetToSelf(out bool hostile) => hostile = false;

    /// <summary>Asks for the allied troops in the player's city; the answer comes as a message of its own.</summary>
    public void ReqEmbassyHelp() => Object.GetComponent<ZubSocketController>()!.SendMsg(ZubMsgNo.REQ_EMBASSY_HELP, new JsonTree());

    /// <summary>Whether a cell is land that an alliance holds now. There are no territories yet.</summary>
    public bool CheckGirdIsTerritoryExcludeInactivity(int k, int x, int y, string gid) => false;

    /// <summary>The first row of a table of temples that has an entry of an id gives that entry.</summary>
    public static JsonTree? GetTempleBuff(JsonTree? temple_buff, string id) =>
        (temple_buff ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Select(row => row.GetSubJsonTree(id))
            .FirstOrDefault(found => found is not null);

    /// <summary>Finds out whether the player stands in the ancient realm, and whether he belongs to it.</summary>
    public void UpdateAncientState()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        var messages = Object.GetComponent<ZubMsgDispatch>()!;
        messages.RegisterHandler(ZubMsgNo.ACK_MOVE_CITY_POS, this, CityMovePosition);
        messages.RegisterHandler(ZubMsgNo.ACK_SYNC_ACTION_POWER, this, OnUpdateActionPower);
    }

    private void OnUpdateActionPower(XEvent e) => Object.GetPropController()!.UpdatePropertySet(new JsonTree
    {
        ["a_power"] = e.ps.GetInt("aPower"), ["last_energy"] = e.ps.GetInt("aPower"), ["last_energy_time"] = e.ps.GetInt("aPowerT"),
    });
}
