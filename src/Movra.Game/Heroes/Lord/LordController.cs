namespace Movra.Game;

/// <summary>What the controllers of the lord's features reach for.</summary>
public abstract class LordController : XActorBehaviour
{
    protected const string BagPath = "bagView.item_list";

    protected PropController Store => Object.GetPropController();
    protected GuideController Points => Object.GetGuideController();
    protected ZubItemController Bag => Object.GetZubItemController();
    protected ZubCityController City => Object.GetZubCityController();
    protected FeatureController Features => Object.GetFeatureController();
    protected static int Now => TimeMgr.instance.GetTimeStamp();

    /// <summary>Sends an action; only a success is heard of.</summary>
    protected static void Ask(string action, JsonTree? form, UIEventCallback? done) =>
        GlobalManager.requestMgr.Request(action, form ?? new JsonTree(), (_, _, _, reply) => done?.Invoke(reply));

    protected static void Tell(string key, bool show_message = true)
    {
        if (show_message)
            UIMgr.instance.ShowMessage(Localization.Get(key));
    }

    /// <summary>Whether the bag holds all items of a price.</summary>
    protected bool Holds(JsonTree? price) =>
        price is null || price.GetKeys().All(id => Bag.GetItemCount(id) >= price.GetInt(id));

    /// <summary>Switches off the red points of pieces that have gone, which no later check would come across.</summary>
    /// <param name="lit">The nodes that were on; afterwards those that are.</param>
    protected void Relight(HashSet<string> lit, IEnumerable<string> nodes)
    {
        var now = nodes.ToHashSet();
        foreach (var node in lit.Except(now))
            Points.SetHandleState(node, false);
        foreach (var node in now.Except(lit))
            Points.SetHandleState(node, true);
        lit.Clear();
        lit.UnionWith(now);
    }
}
