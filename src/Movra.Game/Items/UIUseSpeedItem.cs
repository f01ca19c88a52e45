namespace Movra.Game;

/// <summary>Offers the items that speed up running work.</summary>
public class UIUseSpeedItem : XUI
{
    /// <param name="type">The kind of work: 14 research, 15 a building.</param>
    /// <param name="cb">Gets what the player chose: "itemId", "use_num", "isBuy".</param>
    public static void Show(int type, int end_time, int totalSec, string obj, UIEventCallback cb, bool can_use_free_time, bool can_use_all_speed_item) =>
        UIMgr.instance.ShowUI("UseSpeedItemUI", JsonTree.Create(
            "type", type, "end_time", end_time, "totalSec", totalSec, "obj", obj, "cb", cb,
            "can_use_free_time", can_use_free_time, "can_use_all_speed_item", can_use_all_speed_item));
}
