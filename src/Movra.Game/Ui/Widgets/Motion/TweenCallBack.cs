namespace Movra.Game;

/// <summary>
/// Lets a tween call a callback with a tree of parameters when it ends: <c>tween.Then(go, "OnComplete")</c>.
/// </summary>
public sealed class TweenCallBack : XSmartBehaviour
{
    [NotInTemplate]
    public JsonTree param { get; set; } = JsonTree.Empty;

    /// <summary>Called once and then removed.</summary>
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
