namespace Movra.Game;

// Gains appear in the middle of the window and fly to where they belong.
public static partial class UITaskReward
{
    /// <summary>Items fly to the upper left corner.</summary>
    /// <param name="rewards">Counts by item.</param>
    /// <param name="res">Resources, the same way.</param>
    /// <param name="cb">Runs when they have arrived.</param>
    public static void ShowGetRewardsFlowToTopLeft(JsonTree rewards, JsonTree? res, StdCallbackFunc? cb)
    {
        var view = UIMgr.UIView;
        Fly(rewards, res, new Vector3(-view.Width / 2, view.Height / 2, 0), cb);
    }

    /// <summary>As <see cref="ShowGetRewardsFlowToTopLeft"/>, to a point in the world of the widgets.</summary>
    public static void ShowGetRewardsFlowToPosition(JsonTree rewards, Vector3 pos, JsonTree? res, StdCallbackFunc? cb) =>
        Fly(rewards, res, pos, cb);

    /// <summary>Shows a reward.</summary>
    /// <param name="flowToPos">Where the gains fly to, for <see cref="FlowType.ToPosition"/>.</param>
    /// <param name="tweenOnFinished">Runs when they have arrived, before <paramref name="cb"/>.</param>
    public static void Show(
        JsonTree items, JsonTree? resources, int vipScore, int lordExp, FlowType flowType, Vector3 flowToPos,
        StdCallbackFunc? tweenOnFinished, StdCallbackFunc? cb, float flow_delay)
    {
        StdCallbackFunc arrived = () =>
        {
            tweenOnFinished?.Invoke();
            cb?.Invoke();
        };
        if (flowType == FlowType.ToPosition)
            ShowGetRewardsFlowToPosition(items, flowToPos, resources, arrived);
        else
            ShowGetRewardsFlowToTopLeft(items, resources, arrived);
    }

    private static void Fly(JsonTree items, JsonTree? resources, Vector3 to, StdCallbackFunc? cb)
    {
        var gains = JsonTree.ToID_CountArray(items);
        if (resources is not null)
            gains.AddRange(JsonTree.ToID_CountArray(resources));
        if (gains.Count == 0 || GlobalManager.CreateTemplate(UIMgr.desktopRoot, "UI/reward_flight") is not { } flight)
        {
            cb?.Invoke();
            return;
        }
        flight.SetLayerRecursively(flight.Layer);
        flight.GetComponent<XRewardFlight>()!.Fly(gains, to, cb);
    }
}
