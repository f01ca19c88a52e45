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

    /// <summary>
    /// Sends a request. When the reply arrives, stores it with <paramref name="saveReply"/> and then calls <paramref
    /// name="cb"/>.
    /// </summary>
    /// <param name="failed">Called after a refusal or an unreadable reply. The player also sees an error
    /// message.</param>
    protected void Send(string method, JsonTree form, UIEventCallback? cb, UIEventCallback saveReply,
        Action? failed = null) =>
            GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
            {
                saveReply(reply);
                cb?.Invoke(reply);
            }, failed: failed);

    /// <summary>
    /// Like <see cref="Send"/>, but also calls the callback after a failure. The callback receives the reply and a
    /// status: "ok" or an error key.
    /// </summary>
    protected void SendWithStatus(string method, JsonTree form, Action<JsonTree, string>? cb,
        UIEventCallback saveReply) =>
            GlobalManager.requestMgr.Request(method, form, (_, _, status, reply) =>
            {
                if (this == null)
                    return;
                if (status == "ok")
                    saveReply(reply);
                else
                    UIMgr.instance.ShowMessage(status);
                cb?.Invoke(reply, status);
            }, isHandleError: true);

    /// <summary>Like <see cref="Send"/>, but also shows the gained items flying into the bag.</summary>
    protected void Claim(string method, JsonTree form, UIEventCallback? cb, UIEventCallback? saveReply = null) =>
        Send(method, form, cb, reply =>
        {
            Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            saveReply?.Invoke(reply);
        });

    /// <summary>Returns the subtree at a path of the store, or an empty read-only tree if there is none.</summary>
    protected JsonTree GetStored(string path) => Store.GetSubJsonTree(path) ?? JsonTree.Empty;

    /// <summary>
    /// Sets a value in the store. Unlike the store's own setters, also notifies the listeners of all paths below the
    /// given path.
    /// </summary>
    protected void SetStored(string path, object? value) => Store.UpdatePropertySet(new JsonTree { [path] = value });

    protected void Listen(string path, Action changed) =>
        Store.SetPropertyChangeEventListener(path, this, _ => ZubBridge.WithBackgroundRequests(changed));

    protected bool IsUnlocked(string feature) => Object.GetFeatureController().CheckFeatureIsUnlock(feature);
}
