namespace Movra.Game;

/// <summary>Manages the player's bag: reads and changes its contents in the property store, and uses items.</summary>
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

    /// <summary>
    /// Sends a request. The callback is only called on success and while the player is still signed in. Errors are
    /// shown to the player.
    /// </summary>
    private void Request(string method, JsonTree form, UIEventCallback onReply) =>
        GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
        {
            if (this != null)
                onReply(reply);
        });

    private static string FormatText(string key, params ReadOnlySpan<object?> values) =>
        string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);
}
