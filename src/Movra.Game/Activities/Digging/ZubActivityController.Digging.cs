namespace Movra.Game;

// The requests of the treasure digging event.
public partial class ZubActivityController
{
    public const string TreasurePath = "TreasureAction", Shovel = "HOE";

    /// <summary>
    /// Whether a prize is added to the player's items only after the screen has shown it. Other prizes are added as
    /// soon as the reply arrives.
    /// </summary>
    public static bool IsCreditedLate(string item) => item is Shovel or "D";

    public void requestTreasureData(UIEventCallback? cb) =>
        Send("TreasureAction.info", new JsonTree(), cb, reply => SetStored(TreasurePath, reply));

    public void requestDigTreasure(string itemId, int num, UIEventCallback? cb, Action? failed = null)
    {
        Items.RemoveItemData(itemId, num);
        Send("TreasureAction.digTreasure", JsonTree.Create("id", itemId, "num", num), cb, reply =>
        {
            foreach (var prize in reply.Goods("winIconAry").Where(static prize => !IsCreditedLate(prize.id)))
                Items.AddItemData(prize.id, prize.count);
            SetStored(TreasurePath, reply);
        }, () =>
        {
            Items.AddItemData(itemId, num);
            failed?.Invoke();
        });
    }
}
