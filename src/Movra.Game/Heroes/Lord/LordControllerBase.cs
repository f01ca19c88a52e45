namespace Movra.Game;

/// <summary>What the controllers of the lord's features reach for.</summary>
public abstract class LordControllerBase : XActorBehaviour
{
    protected const string BagPath = "bagView.item_list";

    protected PropController Store => Object.GetPropController();
    protected GuideController RedPoints => Object.GetGuideController();
    protected ZubItemController Items => Object.GetZubItemController();
    protected ZubCityController City => Object.GetZubCityController();
    protected FeatureController Features => Object.GetFeatureController();
    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>Sends an action; only a success is heard of.</summary>
    protected static void Request(string action, JsonTree? form, UIEventCallback? done) =>
        GlobalManager.requestMgr.Request(action, form ?? new JsonTree(), (_, _, _, reply) => done?.Invoke(reply));

    protected static void ShowMessage(string key, bool show_message = true)
    {
        if (show_message)
            UIMgr.instance.ShowMessage(Localization.Get(key));
    }

    /// <summary>Whether the bag holds all items of a price.</summary>
    protected bool HasItems(JsonTree? price) =>
        price is null || price.GetKeys().All(id => Items.GetItemCount(id) >= price.GetInt(id));

    /// <summary>Switches off the red points of pieces that have gone, which no later check would come across.</summary>
    /// <param name="lit">The nodes that were on; afterwards those that are.</param>
    protected void UpdateRedPoints(HashSet<string> lit, IEnumerable<string> nodes)
    {
        var now = nodes.ToHashSet();
        foreach (var node in lit.Except(now))
            RedPoints.SetHandleState(node, false);
        foreach (var node in now.Except(lit))
            RedPoints.SetHandleState(node, true);
        lit.Clear();
        lit.UnionWith(now);
    }
}
