namespace Movra.Game;

/// <summary>Lets a tween end with a callback that gets a tree: <c>tween.Then(go, "OnComplete")</c>.</summary>
public sealed class TweenCallBack : XSmartBehaviour
{
    [NotInTemplate]
    public JsonTree param { get; set; } = JsonTree.Empty;

    /// <summary>Called once, then forgotten.</summary>
    [NotInTemplate]
    public XCallbackFunc? onComplete { get; set; }

    [Callable]
    public void OnComplete()
    {
        var cb = onComplete;
        onComplete = null;
        cb?.Invoke(param);
    }
}
