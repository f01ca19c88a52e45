namespace Movra.Game;

/// <summary>Lets the player choose a region.</summary>
public class UIRegionSelect : XUI
{
    /// <summary>The region that was chosen; null before.</summary>
    public static JsonTree? selected { get; protected set; }

    public static void Show(List<JsonTree> list, UIEventCallback cb) =>
        UIMgr.instance.ShowUI("RegionSelectUI", JsonTree.Create("region_list", list, "cb", cb));
}
