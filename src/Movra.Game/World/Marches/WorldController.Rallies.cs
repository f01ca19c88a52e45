namespace Movra.Game;

// Rallies and reinforcements.
public partial class WorldController
{
    /// <summary>The rallies that the alliance knows, by id.</summary>
    public Dictionary<string, JsonTree> massDic { get; } = [];

    public List<string> rallyList { get; } = [];

    /// <summary>The rallies against the alliance.</summary>
    public List<string> beRallyList { get; } = [];

    /// <summary>Asks for the alliance's rallies.</summary>
    public void SendMsgMassGroupReq()
    {
        if (Lord.gid != "")
            Send(ZubMsgNo.REQ_MASS_GROUPWAR_VIEW, []);
    }

    public bool MassDicContainsMarchId(string marchId) =>
        marchId != "" && massDic.Values.Any(rally => rally.GetString("publisher.marchId") == marchId);

    /// <summary>A rally ends when its leader's march does.</summary>
    public void UpdateMassDic(JsonTree info)
    {
        if (!massDic.TryGetValue(info.GetString("massId"), out var rally)
            || rally.GetString("publisher.marchId") != info.GetString("marchId"))
            return;
        rally.SetInt("publisher.endTime", info.GetInt("eTime"));
        Screens.OnEvent("RallyShowUI", "UpdateUI", massDic);
        Screens.OnEvent("StrongestUnionWarInfoUI", "UpdateWallList", massDic);
    }

    /// <summary>Asks for the allied troops in the player's city; the answer comes as a message of its own.</summary>
    public void ReqEmbassyHelp(Component? owner = null, CsCallbackFunc? cb = null) =>
        Socket.SendMsg(ZubMsgNo.REQ_EMBASSY_HELP, [], ZubMsgNo.ACK_EMBASSY_HELP, owner ?? this, cb);
}
