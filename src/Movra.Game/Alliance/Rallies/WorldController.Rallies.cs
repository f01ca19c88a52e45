namespace Movra.Game;

// The rallies that the player's alliance leads, and the rallies against it.
public partial class WorldController
{
    private const string RallyCountChanged = "update_rally_num";

    /// <summary>The rallies in the server's latest list, by id.</summary>
    public OrderedDictionary<string, JsonTree> massDic { get; } = [];

    /// <summary>The ids of the rallies that the player's alliance leads.</summary>
    public List<string> rallyList { get; } = [];

    /// <summary>The ids of the rallies against the player's alliance.</summary>
    public List<string> beRallyList { get; } = [];

    /// <summary>Requests the alliance's rallies.</summary>
    public void SendMsgMassGroupReq()
    {
        if (PlayerInfo.gid != "")
            Send(ZubMsgNo.REQ_MASS_GROUPWAR_VIEW, []);
    }

    /// <summary>Clears the list of rallies after the player has left his alliance.</summary>
    public void ClearRallies() => SetRallies([]);

    public void DissolveMass(string massId) => Send(ZubMsgNo.REQ_MASS_CANCEL, JsonTree.Create("massId", massId));

    public void ReqMassRepatriate(string massId, string uid) =>
        Send(ZubMsgNo.REQ_MASS_REPATRIATE, JsonTree.Create("massId", massId, "uid", uid));

    public bool MassDicContainsMarchId(string marchId) =>
        marchId != "" && massDic.Values.Any(rally => rally.GetString("publisher.marchId") == marchId);

    /// <summary>Updates the end time of a rally when its leader's march has changed.</summary>
    public void UpdateMassDic(JsonTree info)
    {
        if (!massDic.TryGetValue(info.GetString("massId"), out var rally)
            || rally.GetString("publisher.marchId") != info.GetString("marchId"))
            return;
        rally.SetInt("publisher.endTime", info.GetInt("eTime"));
        RedrawRallies();
    }

    private void RegisterRallyHandlers()
    {
        RegisterHandler(ZubMsgNo.ACK_MASS_GROUPWAR_VIEW, OnMassGroupwarView);
        RegisterHandler(ZubMsgNo.ACK_MASS_PUBLISH, OnMassPublish);
        RegisterHandler(ZubMsgNo.ACK_MASS_CANCEL, OnMassCancel);
        RegisterHandler(ZubMsgNo.ACK_MASS_REPATRIATE, OnMassRepatriate);
        RegisterHandler(ZubMsgNo.ACK_MASS_QUICK, OnMassQuick);
        RegisterHandler(ZubMsgNo.ACK_MASS_ALL_GO, OnMassAllGo);
        RegisterHandler(ZubMsgNo.ACK_SYNC_HELP_SOLDIER_NUM, OnSyncHelpSoldier);
        RegisterHandler(ZubMsgNo.ACK_EMBASSY_HELP, OnEmbassyHelp);
    }

    private void RedrawRallies()
    {
        Screens.OnEvent(UIRallyShow.Screen, nameof(UIRallyShow.UpdateUI), massDic);
        Screens.OnEvent(UIStrongestUnionWarInfo.Screen, nameof(UIStrongestUnionWarInfo.UpdateWallList), massDic);
    }

    /// <summary>
    /// Returns the list to which a rally belongs, or null if the player's alliance isn't involved in it.
    /// </summary>
    private List<string>? GetListOf(JsonTree rally) =>
        rally.GetString("publisher.gId") == PlayerInfo.gid
            ? rallyList
            : rally.GetString("beAttack.gId") == PlayerInfo.gid ? beRallyList : null;

    private void OnMassGroupwarView(XEvent e) => SetRallies(e.ps.GetSubJsonTreeList("massList"));

    private void SetRallies(List<JsonTree> rallies)
    {
        massDic.Clear();
        rallyList.Clear();
        beRallyList.Clear();
        foreach (var rally in rallies)
            if (massDic.TryAdd(rally.GetString("massId"), rally))
                GetListOf(rally)?.Add(rally.GetString("massId"));
        RedrawRallies();
        Object.FireEvent(RallyCountChanged, null);
    }

    private void OnMassPublish(XEvent e)
    {
        if (GetListOf(e.ps) is not { } list || list.Contains(e.ps.GetString("massId")))
            return;
        list.Add(e.ps.GetString("massId"));
        Object.FireEvent(RallyCountChanged, null);
    }

    private void OnMassCancel(XEvent e)
    {
        var id = e.ps.GetString("massId");
        var wasListed = massDic.Remove(id);
        if (rallyList.Remove(id) || beRallyList.Remove(id) || wasListed)
            Object.FireEvent(RallyCountChanged, null);
        Screens.OnEvent("MarchInfoUI", nameof(UIMarchInfo.UpdateUI));
        RedrawRallies();
    }

    private void OnMassRepatriate(XEvent e)
    {
        if (!massDic.TryGetValue(e.ps.GetString("massId"), out var rally))
            return;
        rally.SetSubJsonTreeList(
            "participant",
            rally.GetSubJsonTreeList("participant")
                .FindAll(member => member.GetString("uid") != e.ps.GetString("uid")));
        RedrawRallies();
    }

    private void OnMassQuick(XEvent e)
    {
        Screens.OnEvent("SpeedMarchUI", "OnMarchUpdate", e.ps);
        Screens.OnEvent(UIRallyShow.Screen, nameof(UIRallyShow.UpdateData), e.ps);
    }

    private void OnMassAllGo(XEvent e)
    {
        var (id, start, end) = (e.ps.GetString("massId"), e.ps.GetInt("startTime", -1), e.ps.GetInt("endTime", -1));
        if (id == "" || start == -1 || end == -1)
            return;
        if (massDic.TryGetValue(id, out var rally))
        {
            rally.SetInt("publisher.startTime", start);
            rally.SetInt("publisher.endTime", end);
            rally.SetInt("publisher.isGo", 1);
            Object.FireEvent(RallyCountChanged, null);
        }
        RedrawRallies();
    }
}
