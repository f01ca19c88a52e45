using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>While night has fallen, monsters drop what bait is made of, and bait calls a lair for an hour.</summary>
internal sealed class Nightfall : Feature
{
    private const string Event = "BITEFIGHT", Material = "HEART_M";
    private const int BaitType = 219, RiftType = 2;

    public static void Compose(Player player, string item, int count)
    {
        new Bill(player, player.Tables)
            .Add(player.Tables["item_compose"][item] ?? throw Refusal.Impossible(), count).Pay();
        player.Change(item, count);
    }

    public static void CallLair(Player player, string bait)
    {
        if (player.Turn.Calendar.Running(Event) is null)
            throw new Refusal("activity_notStart");
        var item = player.Tables["item"][bait];
        if (item.Int("type") != BaitType || player.Turn.Cells.FreeNear(player.Place) is not { } place)
            throw Refusal.Impossible();
        player.Change(bait, -1);
        var end = player.Now + Calendar.Hour;
        player.Turn.Cells.Put(new Cell(place, CellKind.Lair, new JsonObject
        {
            ["type"] = RiftType, ["lv"] = item.Int("lair_lv"),
            ["detail"] = new JsonObject { ["name"] = player.Name, ["gSName"] = player.Alliance?.Tag,
                ["endTime"] = $"{end}" },
        }));
        player.Turn.Agenda.Set(nameof(CloseRift), place, end);
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed == Deed.Hunt && player.Turn.Calendar.Running(Event) != null)
            player.Change(Material, amount);
    }

    [Due]
    private static void CloseRift(Turn turn, string place)
    {
        if (turn.Cells.At(Place.Parse(place)) is { Kind: CellKind.Lair } rift)
            turn.Cells.Free(rift.Place);
    }
}
