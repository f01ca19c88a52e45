namespace Movra.Game;

/// <summary>
/// Base class of the controllers for the lord's features. Gives short names to the controllers that they share.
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
    protected static void Request(string action, JsonTree? form, UIEventCallback? done) =>
        GlobalManager.requestMgr.Request(action, form ?? new JsonTree(), (_, _, _, reply) => done?.Invoke(reply));

    protected static void ShowMessage(string key, bool show_message = true)
    {
        if (show_message)
            UIMgr.instance.ShowMessage(Localization.Get(key));
    }

    /// <summary>Whether the bag holds enough of every item in a price.</summary>
    protected bool HasItems(JsonTree? price) =>
        price is null || price.GetKeys().All(id => Items.GetItemCount(id) >= price.GetInt(id));

    /// <summary>
    /// Switches a group of red points to a new set of nodes. Nodes no longer in the set are switched off, even if their
    /// item is gone.
    /// </summary>
    /// <param name="lit">The nodes that are on now; updated to the new set.</param>
    protected void UpdateRedPoints(HashSet<string> lit, IEnumerable<string> nodes)
    {
        var current = nodes.ToHashSet();
        foreach (var node in lit.Except(current))
            RedPoints.SetHandleState(node, false);
        foreach (var node in current.Except(lit))
            RedPoints.SetHandleState(node, true);
        lit.Clear();
        lit.UnionWith(current);
    }
}
