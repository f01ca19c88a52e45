namespace Movra.Game;

/// <summary>Base class of the controllers for in-game events.</summary>
public abstract class ActivityControllerBase : XActorBehaviour
{
    protected static int Now => TimeMgr.instance.GetTimeStamp();

    protected PropController Store => Object.GetPropController();

    protected GuideController RedPoints => Object.GetGuideController();

    protected ZubItemController Items => Object.GetZubItemController();

    protected static JsonTree Table(string name, string? row = null) =>
        row is null ? ConfigManager.Table(name) : ConfigManager.Row(name, row);

    /// <summary>Sends a request and passes the reply to the callback.</summary>
    protected static void Request(string method, UIEventCallback? cb, params ReadOnlySpan<object?> form) =>
        GlobalManager.requestMgr.Request(method, JsonTree.Create(form), (_, _, _, reply) => cb?.Invoke(reply));

    protected static UIEventCallback? ToCallback(XUIEventCallback? cb) => cb is null ? null : cb.Callback;

    /// <summary>Sends a request, and stores its reply before the callback is called.</summary>
    /// <param name="failed">Called after a refusal or an unreadable reply. The player is shown the error as
    /// well.</param>
    protected void Send(string method, JsonTree form, UIEventCallback? cb, UIEventCallback saveReply,
        Action? failed = null) =>
            GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
            {
                saveReply(reply);
                cb?.Invoke(reply);
            }, failed: failed);

    /// <summary>
    /// Like <see cref="Send"/>, but the callback is also called after a failure. It receives the reply, and "ok" or the
    /// error.
    /// </summary>
    protected void TrySend(string method, JsonTree form, Action<JsonTree, string>? cb, UIEventCallback saveReply) =>
            GlobalManager.requestMgr.Request(method, form, (_, _, error, reply) =>
            {
                if (this == null)
                    return;
                if (error == "ok")
                    saveReply(reply);
                else
                    UIMgr.instance.ShowMessage(error);
                cb?.Invoke(reply, error);
            }, isHandleError: true);

    /// <summary>Like <see cref="Send"/>, but also shows the items in the reply flying into the bag.</summary>
    protected void Claim(string method, JsonTree form, UIEventCallback? cb, UIEventCallback? saveReply = null) =>
        Send(method, form, cb, reply =>
        {
            Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            saveReply?.Invoke(reply);
        });

    /// <summary>Returns a subtree of the store, or an empty read-only tree if it is absent.</summary>
    protected JsonTree GetStored(string path) => Store.GetSubJsonTree(path) ?? JsonTree.Empty;

    /// <summary>
    /// Sets a value in the store. Unlike the store's own setters, this also notifies the listeners of paths below it.
    /// </summary>
    protected void SetStored(string path, object? value) => Store.UpdatePropertySet(new JsonTree { [path] = value });

    protected void Listen(string path, Action changed) =>
        Store.SetPropertyChangeEventListener(path, this, _ => ZubBridge.WithBackgroundRequests(changed));

    protected bool IsUnlocked(string feature) => Object.GetFeatureController().CheckFeatureIsUnlock(feature);
}
