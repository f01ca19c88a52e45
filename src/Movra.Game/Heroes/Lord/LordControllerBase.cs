namespace Movra.Game;

/// <summary>
/// Base class of the controllers for the lord's features, with shortcuts to the other controllers that they use.
/// </summary>
public abstract class LordControllerBase : XActorBehaviour
{
    protected const string BagPath = "bagView.item_list";

    protected PropController Store => Object.GetPropController();
    protected GuideController RedPoints => Object.GetGuideController();
    protected ZubItemController Items => Object.GetZubItemController();
    protected ZubCityController City => Object.GetZubCityController();
    protected FeatureController Features => Object.GetFeatureController();
    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>Sends a request to the server. The callback is only called if the request succeeds.</summary>
    protected static void Request(string action, JsonTree? form, UIEventCallback? onSuccess) =>
        GlobalManager.requestMgr.Request(action, form ?? new JsonTree(), (_, _, _, reply) => onSuccess?.Invoke(reply));

    protected static void ShowMessage(string key, bool show_message = true)
    {
        if (show_message)
            UIMgr.instance.ShowMessage(Localization.Get(key));
    }

    /// <summary>Whether the bag holds enough of every item in a price.</summary>
    protected bool HasItems(JsonTree? price) =>
        price is null || price.GetKeys().All(id => Items.GetItemCount(id) >= price.GetInt(id));

    /// <summary>
    /// Turns on the badges with the given keys, and turns off the previously active badges that aren't among them.
    /// </summary>
    /// <param name="activeKeys">The keys of the badges that were turned on before; replaced by the new keys.</param>
    protected void UpdateRedPoints(HashSet<string> activeKeys, IEnumerable<string> newKeys)
    {
        var newKeySet = newKeys.ToHashSet();
        foreach (var key in activeKeys.Except(newKeySet))
            RedPoints.SetHandleState(key, false);
        foreach (var key in newKeySet.Except(activeKeys))
            RedPoints.SetHandleState(key, true);
        activeKeys.Clear();
        activeKeys.UnionWith(newKeySet);
    }
}
