namespace Movra.Game;

// Allied troops in the player's castle, and how many of the player's troops allied castles can take.
public partial class WorldController
{
    /// <summary>The kinds of troops that <see cref="ReqEmbassyRepatriate"/> can send home.</summary>
    public const int Reinforcements = 1, StationedArmy = 2;

    /// <summary>The server's latest reply about the embassy.</summary>
    public JsonTree helpFormation { get; private set; } = JsonTree.Empty;

    /// <summary>Requests the number and the limit of allied soldiers in the castle at a position.</summary>
    public void ReqFriendsHelp(int k, int x, int y) => SendAt(ZubMsgNo.REQ_MAP_FRIENDS_HELP, k, x, y);

    public void ReqEmbassyHelp(Component? owner = null, CsCallbackFunc? cb = null) =>
        Socket.SendMsg(ZubMsgNo.REQ_EMBASSY_HELP, [], ZubMsgNo.ACK_EMBASSY_HELP, owner ?? this, cb);

    public void ReqEmbassyRepatriate(int type) => Send(ZubMsgNo.REQ_EMBASSY_REPATRIATE, JsonTree.Create("type", type));

    private static void OnSyncHelpSoldier(XEvent e) =>
        Screens.OnEvent(UIWorldSupportAlly.Screen, nameof(UIWorldSupportAlly.UpdateUI), e.ps);

    private void OnEmbassyHelp(XEvent e)
    {
        helpFormation = e.ps.Clone();
        CheckEmbassyRedPoint();
        Screens.OnEvent(UISupportLegion.Screen, nameof(UISupportLegion.OnEmbassyHelpData), helpFormation);
        Screens.OnEvent(UIStationLegions.Screen, nameof(UIStationLegions.OnEmbassyHelpData), helpFormation);
    }

    private void CheckEmbassyRedPoint()
    {
        Object.GetGuideController().SetHandleState("embassyView.help", !helpFormation.SubTree("helpFormation").IsEmpty);
        Object.GetGuideController().SetHandleState("embassyView.station",
            helpFormation.GetString("holdLord.uid") != "");
    }
}
