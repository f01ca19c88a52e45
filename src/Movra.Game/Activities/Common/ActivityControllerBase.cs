namespace Movra.Game;

/// <summary>The base of the events' controllers.</summary>
public abstract class ActivityControllerBase : XActorBehaviour
{
    protected static int Now => TimeMgr.instance.GetTimeStamp();

    protected PropController Store => Object.GetPropController();

    protected GuideController RedPoints => Object.GetGuideController();

    protected ZubItemController Items => Object.GetZubItemController();

    protected static JsonTree Table(string name, string? row = null) =>
        row is null ? ConfigManager.Table(name) : ConfigManager.Row(name, row);

    /// <summary>A request whose reply is only passed on.</summary>
    protected static void Request(string method, UIEventCallback? cb, params ReadOnlySpan<object?> form) =>
        GlobalManager.requestMgr.Request(method, JsonTree.Create(form), (_, _, _, reply) => cb?.Invoke(reply));

    protected static UIEventCallback? ToCallback(XUIEventCallback? cb) => cb is null ? null : cb.Callback;

    /// <summary>A request whose reply is noted in the store before the caller hears of it.</summary>
    /// <param name="failed">Runs after a refusal or an unreadable reply, which the player is told of.</param>
    protected void Send(string method, JsonTree form, UIEventCallback? cb, UIEventCallback note,
        Action? failed = null) =>
            GlobalManager.requestMgr.Request(method, form, (_, _, _, reply) =>
            {
                note(reply);
                cb?.Invoke(reply);
            }, failed: failed);

    /// <summary>
    /// As <see cref="Send"/>, for a caller that hears how it ended in every case: the reply, and "ok" or the error.
    /// </summary>
    protected void TrySend(string method, JsonTree form, Action<JsonTree, string>? cb, UIEventCallback note) =>
            GlobalManager.requestMgr.Request(method, form, (_, _, error, reply) =>
            {
                if (this == null)
                    return;
                if (error == "ok")
                    note(reply);
                else
                    UIMgr.instance.ShowMessage(error);
                cb?.Invoke(reply, error);
            }, isHandleError: true);

    /// <summary>As <see cref="Send"/>, and the reply's items fly to the bag.</summary>
    protected void Claim(string method, JsonTree form, UIEventCallback? cb, UIEventCallback? note = null) =>
        Send(method, form, cb, reply =>
        {
            Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            note?.Invoke(reply);
        });

    /// <summary>A subtree of the store; an empty one that can't be changed when it is absent.</summary>
    protected JsonTree Stored(string path) => Store.GetSubJsonTree(path) ?? JsonTree.Empty;

    /// <summary>Unlike a single value, a change set doesn't tell the listeners of the path's parents.</summary>
    protected void Change(string path, object? value) => Store.UpdatePropertySet(new JsonTree { [path] = value });

    protected void Listen(string path, Action changed) =>
        Store.SetPropertyChangeEventListener(path, this, _ => ZubBridge.WithBackgroundRequests(changed));

    protected bool IsUnlocked(string feature) => Object.GetFeatureController().CheckFeatureIsUnlock(feature);
}
