namespace Movra.Game;

/// <summary>
/// The player's bag. What is in it lies in the player's data; this reads and changes it, and uses items.
/// </summary>
public partial class ZubItemController : XActorBehaviour
{
    private const string BagPath = "bagView.item_list";
    private const string ScorePath = "user_info.score";

    private PropController Store => Object.GetPropController();

    private ZubCityController City => Object.GetZubCityController();

    private MainActorController Lord => Object.GetMainActorController();

    private static int Now => TimeMgr.instance.GetTimeStamp();

    protected override void OnStart()
    {
        base.OnStart();
        var messages = Object.Need<ZubMsgDispatch>();
        messages.RegisterHandler(ZubMsgNo.ACK_ITEM_DATA_SYNC, this, OnItemDataSync);
        messages.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, OnSyncPayItemDataSync);
        WatchRedPoints();
    }

    /// <summary>Asks the server; errors are shown to the player and end it, and so does signing out.</summary>
    private void Request(string method, JsonTree form, UIEventCallback onReply) =>
        GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
        {
            if (this != null)
                onReply(reply);
        });

    private static string Text(string key, params ReadOnlySpan<object?> values) =>
        string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);
}
