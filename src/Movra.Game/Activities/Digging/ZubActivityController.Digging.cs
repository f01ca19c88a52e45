namespace Movra.Game;

// Digging for treasure.
public partial class ZubActivityController
{
    public const string Treasure = "TreasureAction", Shovel = "HOE";

    /// <summary>Whether an item is added to the player's items by the screen, after it has shown the prize.</summary>
    public static bool IsCreditedLate(string item) => item is Shovel or "D";

    public void requestTreasureData(UIEventCallback? cb) =>
        Send("TreasureAction.info", new JsonTree(), cb, reply => SetStored(Treasure, reply));

    public void requestDigTreasure(string itemId, int num, UIEventCallback? cb, Action? failed = null)
    {
        Items.RemoveItemData(itemId, num);
        Send("TreasureAction.digTreasure", JsonTree.Create("id", itemId, "num", num), cb, reply =>
        {
            foreach (var prize in reply.Goods("winIconAry").Where(static prize => !IsCreditedLate(prize.id)))
                Items.AddItemData(prize.id, prize.count);
            SetStored(Treasure, reply);
        }, () =>
        {
            Items.AddItemData(itemId, num);
            failed?.Invoke();
        });
    }
}
