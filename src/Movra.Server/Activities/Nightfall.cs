using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The nightfall event: monsters drop the ingredients of bait. With each bait, a player summons a lair for an hour.
/// </summary>
internal sealed class Nightfall : Feature
{
    private const string Event = "BITEFIGHT", Material = "HEART_M";
    private const int BaitType = 219, BaitedLairType = 2;

    public static void Compose(Player player, string item, int count)
    {
        new Bill(player, player.Tables)
            .Add(player.Tables["item_compose"][item] ?? throw RefusalException.Impossible(), count).Pay();
        player.ChangeGoods(item, count);
    }

    public static void SummonLair(Player player, string bait)
    {
        if (player.Tx.Calendar.Running(Event) is null)
            throw new RefusalException("activity_notStart");
        var item = player.Tables["item"][bait];
        if (item.Int("type") != BaitType || player.Tx.Cells.NearestFreePlace(player.Place) is not { } place)
            throw RefusalException.Impossible();
        if (player.Tx.Marches.RefusalFor(player, MarchType.Rally, player.Tx.Cells.At(place)) is { } errorCode)
            throw new RefusalException(errorCode);
        player.ChangeGoods(bait, -1);
        var end = player.Now + Calendar.SecondsPerHour;
        player.Tx.Cells.Put(new Cell(place, CellKind.Lair, new JsonObject
        {
            ["type"] = BaitedLairType, ["lv"] = item.Int("lair_lv"),
            ["detail"] = new JsonObject { ["name"] = player.Name, ["gSName"] = player.Alliance?.Tag,
                ["endTime"] = $"{end}" },
        }));
        player.Tx.Scheduler.Schedule(nameof(CloseRift), place, end);
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed == Deed.Hunt && player.Tx.Calendar.Running(Event) != null)
            player.ChangeGoods(Material, amount);
    }

    /// <summary>Removes a lair that was summoned with bait.</summary>
    [Scheduled]
    private static void CloseRift(Transaction tx, string position)
    {
        if (tx.Cells.At(Place.Parse(position)) is { Kind: CellKind.Lair } lair)
            tx.Cells.Restore(lair.Place);
    }
}
